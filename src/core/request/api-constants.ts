/** Error codes of the back end. */
export const ERR = {
  PARAM: 10001,
  NOT_LOGIN: 10002,
  NO_PERMISSION: 20001,
  ORG_ISOLATION: 20002,
  LISTING_CLOSED: 30001,
  QUOTE_NOT_VISIBLE: 30002,
  REMAINING_NOT_ENOUGH: 30003,
  LISTING_EXPIRED: 30004,
  BALANCE_NOT_ENOUGH: 40001,
  DUPLICATE_PAY: 40002,
  TRACE_INVALID: 50001,
  WEIGH_DUPLICATE: 60001,
  SYSTEM_BUSY: 90001,
} as const

/**
 * `as const` gives each value its own literal type; it does not freeze the object at run time.
 */
export const ORG_LEVEL = {
  VIRTUAL_HQ: 'virtual_hq',
  LEGAL_ENTITY: 'legal_entity',
  SITE: 'site',
  CO_TENANT: 'co_tenant',
} as const

export const PLATFORM = { APP: 'app', MP: 'mp', H5: 'h5' } as const

/**
 * `LEGAL` is 'legal' here, but `ORG_LEVEL.LEGAL_ENTITY` is 'legal_entity', so the two cannot be
 * compared.
 */
export const SCOPE = { SELF: 'self', SITE: 'site', LEGAL: 'legal', OWNER_ALL: 'owner_all', MARKET: 'market' } as const
