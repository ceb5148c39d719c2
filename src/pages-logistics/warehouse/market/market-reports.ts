import type { MarketReportKey, MarketReportRow } from '@/api/warehouse-reports'
import { type Numeric, isEmptyValue, toNumberOrNull } from '@/core/format/numbers'
import { formatWhQty } from '@/domain/warehouse'

interface MarketReport {
  value: MarketReportKey
  label: string
  /** The field that contains the title of a row. */
  title: string
  /** Fields that contain text, with their labels. They are shown before the numbers. */
  texts?: Readonly<Record<string, string>>
  numbers: Readonly<Record<string, string>>
  /** The label of the value that is shown in bold. */
  strong?: string
}

/** The reports, with the fields that their rows show, and the labels of these fields. */
export const MARKET_REPORTS: readonly MarketReport[] = [
  {
    value: 'stock',
    label: '库存状况',
    title: 'cargoName',
    texts: { whName: '仓库', ownerName: '货主', cargoName: '品名' },
    numbers: { baseQuantity: '在库', availQuantity: '可用', batchCount: '批次' },
    strong: '仓库',
  },
  {
    value: 'inout',
    label: '出入库',
    title: 'statDate',
    numbers: { inQuantity: '入库', outQuantity: '出库', netQuantity: '净增减' },
  },
  {
    value: 'turnover',
    label: '库龄周转',
    title: 'ageRange',
    numbers: { batchCount: '批次数', quantity: '在库量' },
  },
  {
    value: 'loss',
    label: '损耗台账',
    title: 'statDate',
    texts: { batchNo: '批次' },
    numbers: { lossQuantity: '报损', overageQuantity: '报溢' },
  },
  {
    value: 'op',
    label: '作业效率',
    title: 'assignUserName',
    numbers: { totalCount: '任务', doneCount: '完成', avgMinutes: '均耗时(分)' },
  },
  {
    value: 'billing',
    label: '计费明细',
    title: 'statDate',
    texts: { ownerName: '货主', cargoName: '品名' },
    numbers: { storageWeightTon: '计费吨', priceAmount: '金额' },
    strong: '货主',
  },
]

/** Titles are cut to this length: "2026-12-31 00:00:00" reads 2026-12-31. Long names are cut, too. */
const TITLE_LENGTH = 10

export function rowTexts(row: MarketReportRow, key: MarketReportKey) {
  const report = MARKET_REPORTS.find(({ value }) => value === key)!
  const title = [row[report.title], row.cargoName, row.whName].find((text) => !isEmptyValue(text)) ?? '—'
  const [name, note] = key === 'billing' ? ['计价单位', row.priceUnit] : ['货主', row.ownerName]
  const cells = (fields = {}, format: (value: Numeric) => string) =>
    Object.entries<string>(fields).map(([field, label]) => ({
      label,
      text: format(row[field]),
      isStrong: label === report.strong,
    }))
  return {
    title: String(title).slice(0, TITLE_LENGTH),
    note: note ? `${name}：${note}` : '',
    cells: [
      ...cells(report.texts, (value) => (isEmptyValue(value) ? '—' : String(value))),
      ...cells(report.numbers, formatWhQty),
    ],
  }
}

/** With one decimal below 100 tonnes, such as "12.3", and none from there on. */
export function formatTonnes(tonnes: Numeric): string {
  return toNumberOrNull(tonnes)?.toFixed(Number(tonnes) < 100 ? 1 : 0) ?? '—'
}
