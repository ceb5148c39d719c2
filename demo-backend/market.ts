import agreements from './data/agreements.json'
import auctions from './data/auctions.json'
import categories from './data/categories.json'
import companies from './data/companies.json'
import demands from './data/demands.json'
import listings from './data/listings.json'
import about from './data/market.json'
import orders from './data/orders.json'
import people from './data/people.json'
import quality from './data/quality.json'
import regions from './data/regions.json'
import stalls from './data/stalls.json'
import stock from './data/stock.json'
import units from './data/units.json'
import varieties from './data/varieties.json'
import vehicles from './data/vehicles.json'
import warehouses from './data/warehouses.json'
import waybills from './data/waybills.json'
import { isRecord, resolveDates } from './dates'

/** The records that all parts of the sample back end share. Each back end has its own copy, in memory. */
export type Market = ReturnType<typeof openMarket>
export type Person = Market['people'][number]
export type Company = Market['companies'][number]

export function openMarket(start = new Date()) {
  const records = {
    about,
    agreements,
    auctions,
    categories,
    companies,
    ...demands,
    listings,
    orders,
    people: people.map((person) => ({ ...person, password: person.password ?? about.signIn.password })),
    ...quality,
    regions,
    stalls,
    ...stock,
    units,
    varieties,
    ...vehicles,
    warehouses,
    waybills,
  }
  let lastId = 100_000
  return {
    ...(withAllFields(resolveDates(records, start)) as Records<typeof records>),
    start,
    /**
     * A new id, for a record that is created while the back end runs. These ids are above 100000. Tests recognise new
     * records by that.
     */
    nextId: () => ++lastId,
  }
}

/**
 * For records that `openMarket` doesn't create: `const tickets = perMarket(() => [...])`, then `tickets(market)`. The
 * first call creates a copy for this market.
 */
export function perMarket<T extends object>(create: (market: Market) => T): (market: Market) => T {
  const copies = new WeakMap<Market, T>()
  return (market) => {
    const records = copies.get(market) ?? withAllFields(resolveDates(create(market), market.start))
    copies.set(market, records)
    return records
  }
}

/**
 * Gives all rows of a list the same fields. Those that a row lacks become `undefined`, and answers contain them as
 * null.
 */
function withAllFields<T>(records: T): T {
  addMissingFields([records])
  return records
}

/**
 * Adds the missing fields to all records in `values`, and to the records inside them. `values` are the rows of a list,
 * or the values that one field has in these rows.
 */
function addMissingFields(values: readonly unknown[]): void {
  const rows = values.filter(isRecord)
  for (const field of new Set(rows.flatMap(Object.keys))) {
    for (const row of rows) row[field] ??= undefined
    addMissingFields(rows.map((row) => row[field]))
  }
  const lists = values.filter(Array.isArray)
  if (lists.length) addMissingFields(lists.flat())
}

/** Compares ids as text: the app sends them as numbers or as strings. */
export function isSameId(a: unknown, b: unknown): boolean {
  return String(a) === String(b)
}

export function companyOf(market: Market, tenantCode: unknown): Company | undefined {
  return market.companies.find((company) => isSameId(company.tenantCode, tenantCode))
}

/** The short name of a company, or the full one if it has no short name. */
export function nameOf(company: Company | undefined): string | undefined {
  return company?.tenantName ?? company?.companyName
}

// The types of the records, derived from the JSON files: a field that only some rows have is optional.
type Records<T> = [T] extends [readonly (infer Row)[]]
  ? Records<Row>[]
  : [T] extends [object]
    ? { [K in Always<T>]: Records<T[K]> } & { [K in Exclude<keyof T, Always<T>>]?: Records<NonNullable<T[K]>> }
    : T
type Always<T> = { [K in keyof T & string]: undefined extends T[K] ? never : K }[keyof T & string]
