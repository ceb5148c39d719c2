import { Hono } from 'hono'
import type { Tour } from '../app'
import { ok } from '../envelope'
import type { Demo } from '../session'
import { clerkOf } from './book'
import { buy, sell } from './documents'

export const TOUR: Tour[] = [
  { url: '/pages-inventory/purchase/form', as: '01' },
  { url: '/pages-inventory/purchase/form', as: '03', note: '还没有商品' },
  { url: '/pages-inventory/sale/form', as: '01' },
  { url: '/pages-inventory/sale/form', as: '03', note: '还没有商品' },
]

export const routes = new Hono<Demo>()

routes.post('/app/inventory/purchase', async (c) => {
  buy(clerkOf(c), await c.req.json())
  return ok(c, null)
})

routes.post('/app/inventory/sale', async (c) => {
  sell(clerkOf(c), await c.req.json())
  return ok(c, null)
})
