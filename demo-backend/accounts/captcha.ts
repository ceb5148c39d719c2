import { Hono } from 'hono'
import { ok } from '../envelope'
import { perMarket, type Market } from '../market'
import { drawPng } from '../png'
import type { Demo } from '../session'

const WIDTH = 300
const HEIGHT = 160
const PIECE_SIZE = 56
/** How far the piece may be off, in pixels. */
const TOLERANCE = 5

/** Where the piece of each open puzzle belongs, in pixels from the left, by the `uuid` of the puzzle. */
export const openPuzzles = perMarket(() => new Map<string, number>())
const passedTokens = perMarket(() => new Set<string>())

/** Whether the token proves that a puzzle was solved. Each token can be used only once. */
export function takeCaptchaToken(market: Market, token = ''): boolean {
  return passedTokens(market).delete(token)
}

export const routes = new Hono<Demo>()

routes.get('/app/auth/code', async (c) => {
  const uuid = crypto.randomUUID()
  const gapX = randomBetween(80, WIDTH - PIECE_SIZE - 10)
  const gapY = randomBetween(10, HEIGHT - PIECE_SIZE - 10)
  openPuzzles(c.var.market).set(uuid, gapX)
  return ok(c, {
    captchaEnabled: true,
    uuid,
    bg: await drawPng(WIDTH, HEIGHT, (x, y) => shade(fieldAt(x, y), inPiece(x - gapX, y - gapY) ? 0.45 : 1)),
    piece: await drawPng(PIECE_SIZE, PIECE_SIZE, (x, y) => {
      if (!inPiece(x, y)) return [0, 0, 0, 0]
      const edge = !inPiece(x - 2, y) || !inPiece(x + 2, y) || !inPiece(x, y - 2) || !inPiece(x, y + 2)
      return edge ? [255, 255, 255, 255] : fieldAt(x + gapX, y + gapY)
    }),
    width: WIDTH,
    height: HEIGHT,
    pieceWidth: PIECE_SIZE,
    pieceHeight: PIECE_SIZE,
    pieceY: gapY,
  })
})

routes.post('/app/auth/captcha/verify', async (c) => {
  const { uuid, x } = await c.req.json<{ uuid: string; x: number }>()
  const { market } = c.var
  const gapX = openPuzzles(market).get(uuid) ?? Infinity
  openPuzzles(market).delete(uuid)
  if (Math.abs(x - gapX) > TOLERANCE) return ok(c, {})
  const captchaToken = crypto.randomUUID()
  passedTokens(market).add(captchaToken)
  return ok(c, { captchaToken })
})

function randomBetween(least: number, most: number): number {
  return least + Math.floor(Math.random() * (most - least))
}

/** Whether a pixel belongs to the puzzle piece: a square with a knob at the top and one on the right. */
function inPiece(x: number, y: number): boolean {
  const inSquare = x >= 0 && x < 46 && y >= 10 && y < PIECE_SIZE
  return inSquare || Math.hypot(x - 23, y - 9) < 9 || Math.hypot(x - 46, y - 33) < 9
}

/**
 * The colour of a pixel in the picture: morning over a vegetable field, with sky, sun, and rows that run to the
 * horizon.
 */
function fieldAt(x: number, y: number): readonly number[] {
  const horizon = 62 + 6 * Math.sin(x / 40)
  if (y < horizon) {
    if (Math.hypot(x - 215, y - 38) < 18) return [255, 214, 120, 255]
    return [186 + y, 214 + y / 3, 226 - y / 2, 255]
  }
  const depth = (y - horizon) / (HEIGHT - horizon)
  const row = Math.sin((x - 150) / (3 + 22 * depth) + Math.sin(y / 9) / 3)
  return row > 0 ? [58 + 50 * depth, 142 + 30 * depth, 70, 255] : [132, 104 + 16 * depth, 66, 255]
}

function shade([red = 0, green = 0, blue = 0]: readonly number[], light: number): readonly number[] {
  return [red * light, green * light, blue * light, 255]
}
