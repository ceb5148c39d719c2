/*
 * Builds the sample qualifications of a farmer and puts the files they refer to in the market's
 * upload store. seedQualifications derives fixed ids from the user id, while storePicture and
 * storeDocument return the file id that goes into the record. Calling it therefore changes the
 * market too.
 */
import type { FarmerQualification } from '@/api/tillpay-qualifications'
import { storeFile } from '../common/uploads'
import type { Market } from '../market'
import { pdfOf } from '../pdf'
import field from '../pictures/places/field.svg?raw'

export interface Qualification extends Omit<FarmerQualification, 'files' | 'certTypeLabel'> {
  fileIds: string[]
  sentAt: string
}

/**
 * The sample qualifications of a farmer. Each farmer has one that was accepted. Farmer 103 also has one that was
 * refused, and one that the tax office has not decided on yet.
 */
export function seedQualifications(market: Market, userId: number): Qualification[] {
  // Each farmer has a block of three ids, enough for the longest list: 103 has 9600 to 9602, and
  // 104 starts at 9603. File ids append a digit to the first id of the block, such as 96003, so
  // these digits must differ within one farmer.
  const id = 9600 + 3 * (userId - 103)
  const place = { province: '河北省', city: '保定市', district: '徐水区', detailAddress: '北屿村村东大棚' }
  const first = {
    ...place,
    id,
    certType: 1,
    productCategory: '菠菜',
    landArea: 6.5,
    landType: 1,
    yieldPerMu: 1800,
    fileIds: [storePicture(market, '大棚照片.jpg', `${id}1`), storeDocument(market, '自产自销证明', `${id}2`)],
    syncStatus: 1,
    sentAt: '-60d 09:00',
  }
  if (userId !== 103) return [first]
  return [
    first,
    {
      ...place,
      id: id + 1,
      certType: 5,
      productCategory: '草莓',
      landArea: 0,
      fileIds: [storePicture(market, '草莓棚.jpg', `${id}3`)],
      syncStatus: 2,
      failReason: '地块面积与确权证书不一致，请核对后重新提交',
      sentAt: '-20d 16:10',
    },
    {
      ...place,
      id: id + 2,
      certType: 3,
      productCategory: '苹果',
      landArea: 12,
      landType: 3,
      fileIds: [storeDocument(market, '林权所属证明', `${id}4`)],
      syncStatus: 0,
      sentAt: '+60m',
    },
  ]
}

/**
 * Without an ossId, storeFile is left to settle the id. The seeds pass one to keep their file ids
 * fixed.
 */
export function storePicture(market: Market, name: string, ossId?: string): string {
  return storeFile(market, new File([field], name, { type: 'image/svg+xml' }), ossId)
}

export function storeDocument(market: Market, title: string, ossId: string): string {
  return storeFile(market, new File([pdfOf([title])], `${title}.pdf`, { type: 'application/pdf' }), ossId)
}
