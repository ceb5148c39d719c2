/*
 * Describes page visits and button presses around listings, drafts and product forms as plain
 * data. In `WRITES`, the taps change the market, `look` reads a small value from it, and `result`
 * is the value to find there. `onSaleOf` reduces a company's listings to such a value.
 */
import type { Tour, Write } from '../app'
import type { Market } from '../market'
import { draftTitles } from './drafts'

export const TOUR: Tour[] = [
  { url: '/pages-trade/listing/manage' },
  { url: '/pages-trade/listing/manage', as: '01' },
  { url: '/pages-trade/listing/manage', as: '12', note: '没有商品' },
  { url: '/pages-trade/draft/index' },
  { url: '/pages-trade/draft/index', as: '22' },
  { url: '/pages-trade/draft/index?tab=tender', as: '01', note: '没有草稿' },
  { url: '/pages-trade/product/select', as: '01' },
  { url: '/pages-trade/product/select', as: '12', note: '没有商品' },
  { url: '/pages-trade/product/cert', as: '01', note: '新增' },
  { url: '/pages-trade/product/cert?index=0&row={"certType":2,"certName":"农残速测"}', as: '01', note: '修改' },
  { url: '/pages-trade/product/desc', as: '01', note: '空白' },
  { url: '/pages-trade/product/desc?blocks=<p>当天采摘，当天发车</p><img src="/places/field.svg">', as: '01' },
]

export const WRITES: Write[] = [
  {
    url: '/pages-trade/listing/manage',
    as: '23',
    tap: ['下架', '确定'],
    look: (market) => onSaleOf(market, '100106'),
    result: ['唐县平菇 灰黑单片'],
  },
  {
    url: '/pages-trade/listing/manage',
    as: '25',
    tap: ['删除', '确定'],
    // The record itself has to be gone: a listing that only changed its `status` would still be
    // found and give true.
    look: ({ listings }) => listings.some(({ id }) => id === 2042),
    result: false,
  },
  {
    url: '/pages-trade/listing/manage',
    as: '06',
    tap: ['发布', '确定'],
    look: ({ listings }) => listings.find(({ id }) => id === 2018)?.status,
    result: 'online',
  },
  {
    url: '/pages-trade/draft/index',
    as: '22',
    tap: ['删除草稿', '删除'],
    look: (market) => draftTitles(market, 122),
    result: [],
  },
]

function onSaleOf({ listings }: Market, company: string): string[] {
  // `flatMap` drops the empty arrays and keeps a string whole, so this filters and maps in one
  // pass. Two listings of the same variety give two entries.
  return listings.flatMap(({ tenantCode, status, variety }) =>
    tenantCode === company && status === 'online' ? variety : [],
  )
}
