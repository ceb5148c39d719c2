/*
 * Holds the state of the quote form and converts it in both directions: newQuote or formFrom makes
 * the initial form, patchForUnit changes it when another unit is picked, and quoteBody builds the
 * request. For a demand with a fixed quantity, the form keeps the quantity in the unit of the
 * demand. The conversion to the unit of the quote is left to quotedQuantity, which the total, the
 * rules and the request share. Check a form against rulesFor before calling quoteBody, because
 * quoteBody assumes that unit and quantity are there.
 */
import type { FeeRow } from '@/api/catalogue'
import type { QuoteTerms } from '@/api/quote-form'
import type { DemandQuote, QuoteCert, QuoteExtras, QuotePicture } from '@/api/quotes'
import type { Attachment } from '@/api/uploads'
import { missingRatioText } from '@/components/form/unit-ratio'
import { isUnlimited } from '@/components/trade/demand-quantity'
import { feeTotal, feesToEdit } from '@/components/trade/fee-editor/fees'
import { isPositive, isRequired, type ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'
import { formatYuan, toNumberOrNull, trimNumberText } from '@/core/format/numbers'
import { sumMoney, multiplyPrice } from '@/domain/money'
import { unitOf } from '@/domain/sales-units'
import {
  isOtherUnit,
  kilogramsOf,
  type Measure,
  quantityOf,
  quotedQuantity,
  unitRefusal,
  type Wanted,
  wantedQuantity,
} from './units'

/** The supplier's own listing that a quote is linked to. */
export interface LinkedListing {
  id: Id
  /** The company that was quoting when the listing was linked; '' if unknown. */
  tenantCode: string
  /**
   * '' if the shop is unknown; quoteBody then leaves the store out.
   */
  storeId: Id
  variety: string
  /** The spec of the listing, or the name of its shop. */
  note: string
}

export interface CertEntry {
  certType: number | null
  /**
   * Stays in the form: certToSend sends the type but not this label.
   */
  certTypeLabel: string
  certName: string
  issuer: string
  /** At most one file. */
  files: Attachment[]
}

export interface QuoteForm extends Measure {
  /** The code of the company that was chosen for the quote; '' if none was, as for an existing quote. */
  tenantCode: string
  /**
   * Text as typed, for one unit of the quote, so it loses its meaning when the unit changes.
   */
  unitPrice: string
  fees: FeeRow[]
  listing: LinkedListing | null
  pictures: Attachment[]
  certs: CertEntry[]
  payTiming: number
  invoiceIncluded: number
  originText: string
  deliveryDays: string
  remark: string
}

export function newCert(): CertEntry {
  // Without an address certEntry makes no file, so the new entry starts with an empty list of
  // files.
  return certEntry({})
}

// ---- initial values

export function newQuote(wanted: Wanted): QuoteForm {
  const { demand, units } = wanted
  const defaultUnit = units.find(({ isDefault }) => isDefault === 1) ?? units[0]
  // The unit of the demand goes before the default. If it is no longer offered, `unit` is
  // undefined: the ratio stays empty, and the id is taken from the demand itself.
  const unit = demand.unitId ? unitOf(units, demand.unitId) : defaultUnit
  return {
    tenantCode: '',
    unitId: unit?.unitId ?? demand.unitId ?? null,
    unitRatio: kilogramsOf(unit),
    quantity: isUnlimited(demand) ? '' : wantedQuantity(demand),
    unitPrice: '',
    fees: [],
    listing: null,
    pictures: [],
    certs: [],
    payTiming: 2,
    invoiceIncluded: 0,
    originText: '',
    deliveryDays: '',
    remark: '',
  }
}

export type StoredQuote = DemandQuote & QuoteExtras & { listing: LinkedListing | null }

export function formFrom(quote: StoredQuote, wanted: Wanted): QuoteForm {
  const { demand, units } = wanted
  // The form works with unit ids, but the stored unit is matched by its name.
  const unit = units.find(({ unitName }) => unitName === quote.unit)
  // quantityOf needs the resolved unit and ratio, so they are worked out before the rest of the
  // form. The stored ratio is used for units such as boxes, where one quote can mean 10 kg and
  // another 12. Weights such as 斤 take theirs from the unit list.
  const measure = {
    // The unit may no longer be offered. The demand's own unit can be used all the same.
    unitId: unit?.unitId ?? (quote.unit === demand.unit ? demand.unitId : null) ?? null,
    unitRatio: (unit?.isWeight !== 1 && trimNumberText(quote.unitRatio)) || kilogramsOf(unit),
    quantity: quote.quantity,
  }
  // `quantity` comes after the spread and replaces the stored count with what the form shows:
  // 41.667 boxes of 12 kg become 500 for a demand of 500 公斤.
  return {
    ...measure,
    tenantCode: '',
    quantity: quantityOf(measure, wanted),
    unitPrice: trimNumberText(quote.unitPrice),
    fees: feesToEdit((quote.feeList ?? []).filter(isNamed), quote.freightAmount),
    listing: quote.listing,
    pictures: attachmentsOf(quote.mediaList ?? []),
    certs: (quote.certList ?? []).map(certEntry),
    payTiming: quote.payTiming ?? 2,
    invoiceIncluded: quote.invoiceIncluded ?? 0,
    originText: quote.originText ?? '',
    deliveryDays: trimNumberText(quote.deliveryDays),
    remark: quote.remark ?? '',
  }
}

/**
 * feeToSend identifies a charge by its item id or its name, so a stored row with neither is
 * dropped before editing.
 */
function isNamed({ feeItemId, feeName }: FeeRow): boolean {
  return feeItemId != null || Boolean(feeName?.trim())
}

export function attachmentsOf(pictures: readonly QuotePicture[]): Attachment[] {
  // flatMap filters and converts in one go: a picture without an address vanishes. A missing file
  // id becomes '', which quoteBody turns back into null.
  return pictures.flatMap(({ fileId, url }) => (url ? { ossId: fileId ?? '', url, name: '' } : []))
}

export function certEntry({ certType, certTypeLabel, certName, issuer, fileId, certUrl }: QuoteCert): CertEntry {
  return {
    certType: toNumberOrNull(certType),
    certTypeLabel: certTypeLabel ?? '',
    certName: certName ?? '',
    issuer: issuer ?? '',
    files: attachmentsOf([{ fileId, url: certUrl ?? '' }]),
  }
}

// ---- while the user fills in the form

/** The fields to change for another unit. Values that were typed for the old unit are cleared. */
export function patchForUnit(unitId: Id | null, form: QuoteForm, wanted: Wanted): Partial<QuoteForm> {
  // Ids are compared as text, so 2 and '2' are the same unit.
  if (String(unitId) === String(form.unitId)) return {}
  const unit = unitOf(wanted.units, unitId)
  // For a fixed demand the quantity survives, because it is in the unit of the demand: 500 公斤 stay
  // 500 when the quote moves to boxes of 10 kg, and quotedQuantity makes 50 of them later.
  return {
    unitId,
    unitRatio: kilogramsOf(unit),
    unitPrice: '',
    quantity: isUnlimited(wanted.demand) ? '' : form.quantity,
  }
}

export function totalText(form: QuoteForm, wanted: Wanted): string {
  const quantity = quotedQuantity(form, wanted)
  // The dashes also cover a price of 0, which the rules accept. Text that is not a number gives
  // NaN, which fails the comparison too.
  if (!quantity || !(Number(form.unitPrice) > 0)) return '￥--'
  return formatYuan(sumMoney([multiplyPrice(form.unitPrice, quantity), feeTotal(form.fees)]))
}

export function rulesFor(wanted: Wanted): ValidationRules<QuoteForm> {
  // In the demand's own unit nothing is converted, so the weight of a unit may stay unknown there.
  const needsRatio = ({ unitId }: QuoteForm) => isOtherUnit(wanted, unitId)
  return {
    unitId: [
      { test: isRequired, msg: '请选择报价单位' },
      ...wanted.units.map(({ unitId }) => ({
        // The message of a rule is fixed when the rules are built, yet it depends on the unit.
        // Hence there is one rule per offered unit, which applies while that unit is chosen. A
        // demand's unit that is no longer offered matches none of them.
        when: (form: QuoteForm) => form.unitId === unitId,
        test: () => !unitRefusal(wanted, unitId),
        msg: unitRefusal(wanted, unitId),
      })),
    ],
    unitRatio: wanted.units.map(({ unitId, unitName }) => ({
      when: (form) => form.unitId === unitId && needsRatio(form),
      test: isPositive,
      msg: missingRatioText(unitName),
    })),
    quantity: [{ test: (_, form) => Number(quotedQuantity(form, wanted)) > 0, msg: '请填写报价数量' }],
    unitPrice: [{ test: (price) => (toNumberOrNull(price) ?? -1) >= 0, msg: '请填写报价单价' }],
  }
}

// ---- the request

export function quoteBody(form: QuoteForm, wanted: Wanted): QuoteTerms {
  const { unitId, unitRatio, fees, listing, payTiming, invoiceIncluded } = form
  // The quantity goes out in the unit of the quote, not as the form holds it. The assertions hold
  // after validation. Without it, an empty price would be sent as 0, because Number('') is 0.
  return {
    sellerTenantCode: form.tenantCode || undefined,
    unitId: unitId!,
    quantity: quotedQuantity(form, wanted)!,
    unitRatio: toNumberOrNull(unitRatio) ?? undefined,
    unitPrice: Number(form.unitPrice),
    freightAmount: fees.length ? feeTotal(fees) : undefined,
    feeList: fees.map(feeToSend),
    deliveryDays: toNumberOrNull(form.deliveryDays) ?? undefined,
    payTiming,
    invoiceIncluded,
    remark: form.remark || undefined,
    originText: form.originText.trim(),
    mediaList: form.pictures
      .filter(({ url }) => url)
      .map(({ ossId, url }, sort) => ({ fileId: ossId || null, url, sort })),
    certList: form.certs.filter(({ certName }) => certName.trim()).map(certToSend),
    productId: listing?.id,
    storeId: listing?.storeId || undefined,
  }
}

/** Charges from the company's list are sent with the id of their item, others with their name. */
function feeToSend({ feeItemId, feeName, amount }: FeeRow): FeeRow {
  const item = feeItemId == null ? { feeItemId: null, feeName: feeName?.trim() } : { feeItemId }
  return { ...item, amount: sumMoney([amount]) }
}

/**
 * `sort` is the position after the nameless certificates were filtered out, so the numbers have no
 * gaps. Without a file, both its id and its address are null.
 */
function certToSend({ certType, certName, issuer, files: [file] }: CertEntry, sort: number) {
  return {
    certType,
    certName: certName.trim(),
    issuer: issuer.trim() || null,
    fileId: file?.ossId || null,
    certUrl: file?.url || null,
    sort,
  }
}
