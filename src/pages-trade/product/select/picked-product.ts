import type { MyProductRow } from '@/api/products'
import type { PickedProduct } from '@/utils/page-result'

/** What a form takes from one of the user's products. */
export function pickedFrom(row: MyProductRow): PickedProduct {
  return {
    productId: row.id,
    tenantCode: row.tenantCode || '',
    categoryId: row.categoryId ?? null,
    categoryName: row.categoryName || '',
    productName: row.variety || '',
    grade: row.grade || '',
    packageSpec: row.packageSpec || '',
    specText: row.spec || '',
    originText: row.origin || '',
    remark: row.remark || '',
    unitName: row.unit || '',
    baseUnitRatio: row.baseUnitRatio ?? '',
    quantity: row.remainingQuantity ?? row.quantity ?? '',
    startPrice: row.listPrice ?? '',
    cover: row.cover || '',
    status: row.status || '',
  }
}
