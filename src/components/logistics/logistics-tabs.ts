import {
  DRIVER_TABS,
  DRIVER_TABS_WITH_RECEIPT,
  DRIVER_TYPE_LONG_HAUL,
  isWarehouseRole,
  LOGISTICS_ADMIN_TABS,
  LOGISTICS_MERCHANT_TABS,
  type LogisticsTabItem,
  WAREHOUSE_BOSS_TABS,
  WAREHOUSE_KEEPER_TABS,
  WAREHOUSE_QC_TABS,
  WAREHOUSE_ROLE,
} from '@/domain/logistics-const'
import { getStored } from '@/platform/storage'

/** Only long-haul drivers have a tab for paper receipts. */
export function transportTabs(role: string, driverType: string): readonly LogisticsTabItem[] {
  if (role === 'admin') return LOGISTICS_ADMIN_TABS
  if (role !== 'driver') return LOGISTICS_MERCHANT_TABS
  return driverType === DRIVER_TYPE_LONG_HAUL ? DRIVER_TABS_WITH_RECEIPT : DRIVER_TABS
}

/** If `role` is no warehouse role, these are the tabs of the role that the user had last. */
export function warehouseTabs(role: string): readonly LogisticsTabItem[] {
  switch (isWarehouseRole(role) ? role : getStored('warehouse_role')) {
    case WAREHOUSE_ROLE.BOSS:
      return WAREHOUSE_BOSS_TABS
    case WAREHOUSE_ROLE.QC:
      return WAREHOUSE_QC_TABS
    default:
      return WAREHOUSE_KEEPER_TABS
  }
}
