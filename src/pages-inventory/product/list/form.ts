/*
 * Turns a product from the back end into the plain texts that a form edits, and the edited form
 * into a request body. The shape of the form is inferred from `formFrom`, so a field added there
 * also reaches `PRODUCT_RULES` and `productBody`.
 */
import type { InventoryProduct, ProductFields } from '@/api/inventory'
import type { ValidationRules } from '@/core/form/validators'
import type { Id } from '@/core/format/id'

type ProductForm = ReturnType<typeof formFrom>

export function formFrom(product?: InventoryProduct) {
  // Without a product, each field gets its empty value. `status` uses `||`, so an empty text also
  // becomes '0', not just null.
  return {
    productCode: product?.productCode ?? '',
    productName: product?.productName ?? '',
    unit: product?.unit ?? '',
    spec: product?.spec ?? '',
    defaultOrigin: product?.defaultOrigin ?? '',
    categoryId: (product?.categoryId ?? null) as Id | null,
    grade: product?.grade ?? '',
    status: String(product?.status || '0'),
  }
}

export const PRODUCT_RULES: ValidationRules<ProductForm> = {
  productName: [{ test: (name) => name.trim(), msg: '请填商品名称' }],
  unit: [{ test: (unit) => unit.trim(), msg: '请填计量单位' }],
}

/** The request body without the product code, which is only sent for new products. */
export function productBody({ productCode: _, ...form }: ProductForm): ProductFields {
  // The trimmed texts must follow the spread, or the untrimmed ones would win.
  return { ...form, productName: form.productName.trim(), unit: form.unit.trim() }
}
