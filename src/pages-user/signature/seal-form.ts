/*
 * Defines the form for adding or renaming a seal: its types, its starting values and its
 * validation rules. The sign type decides whether a drawing or an uploaded picture is required.
 */
import type { SealPicture, SignatureRecord } from '@/api/signing'
import { isRequired, type ValidationRules } from '@/core/form/validators'

export const SIGN_TYPE_OPTIONS = [
  { value: 1, label: '手写签名', nameHint: '给这个签名起个名（如：我的签名）', pictureHint: '' },
  {
    value: 2,
    label: '上传签名图',
    nameHint: '给这张签章图起个名',
    pictureHint: '签名图建议用透明底 PNG，宽高比 3:1 左右',
  },
  {
    value: 3,
    label: '公司公章',
    nameHint: '给这枚公章起个名（如：XX公司公章）',
    pictureHint: '公章建议用透明底 PNG，方章/圆章均可',
  },
] as const

/**
 * An unknown or missing type falls back to the first option, 手写签名.
 */
export function signTypeOf(signType: SignatureRecord['signType']) {
  return SIGN_TYPE_OPTIONS.find(({ value }) => value === signType) ?? SIGN_TYPE_OPTIONS[0]
}

export interface SealForm {
  signType: number
  signName: string
  agreeAuth: boolean
  /** The time of the last stroke on the board, in ms; 0 if the board is empty. */
  drawnAt: number
  /** The uploaded picture, for seals that are not drawn. */
  picture: SealPicture | null
}

/**
 * Without a record it gives an empty form for a drawn seal. Consent, drawing and picture start
 * empty even for an existing seal.
 */
export function formFrom({ signType, signName }: Partial<SignatureRecord> = {}): SealForm {
  return { signType: signType || 1, signName: signName ?? '', agreeAuth: false, drawnAt: 0, picture: null }
}

export const isDrawn = ({ signType }: SealForm) => signType === 1

export const NAME_RULES = [{ test: isRequired, msg: '请给签章起个名' }]

/**
 * Exactly one of the first two rules applies to a form. `Boolean` rejects a `drawnAt` of 0, a null
 * picture and an unticked consent.
 */
export const SEAL_RULES: ValidationRules<SealForm> = {
  drawnAt: [{ when: isDrawn, test: Boolean, msg: '请先手写签名' }],
  picture: [{ when: (form) => !isDrawn(form), test: Boolean, msg: '请先选择图片' }],
  signName: NAME_RULES,
  agreeAuth: [{ test: Boolean, msg: '请先勾选同意授权' }],
}
