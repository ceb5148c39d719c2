import type { TextByCode } from '@/core/format/options'

export const INDEX_CARD_NAMES: TextByCode = { 1: '水果价格指数', 2: '蔬菜价格指数' }
