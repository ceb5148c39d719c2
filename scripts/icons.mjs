// Draws the pictures in public/static, and the app icon for Android and iOS: node scripts/icons.mjs
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import sharp from 'sharp'

/**
 * The first colour is for the lines, the second for the disc. Spread into an entry of `ICONS`,
 * they become the second and third arguments of `icon`, so their order matters.
 */
const GREEN = ['#1b7548', '#e3f5e9']
const PURPLE = ['#6a4fb8', '#eeeafa']
const BLUE = ['#1f6fb0', '#e5f2fb']
const ORANGE = ['#b94a05', '#fff0e2']
/**
 * A list with a single colour leaves the `disc` argument undefined, and the icon gets no disc.
 */
const PLAIN = ['#1b7548']
/**
 * Mostly the counterpart of `PLAIN` in tab bars: `tabbar/home.png` is grey, `tabbar/home-on.png`
 * green.
 */
const QUIET = ['#999999']
const GOLD = ['#f0a71f']
/**
 * `hall/bid-empty.png` has a colour of its own written in its entry, so it doesn't follow a change
 * here.
 */
const EMPTY = ['#a8d4b8']

/** The pictures by file: an icon of @tabler/icons, its colour, and the colour of the disc behind it, if it has one. */
const ICONS = {
  'tabbar/home.png': ['outline/home', ...QUIET],
  'tabbar/home-on.png': ['filled/home', ...PLAIN],
  'tabbar/demand.png': ['outline/shopping-cart', ...QUIET],
  'tabbar/demand-on.png': ['filled/shopping-cart', ...PLAIN],
  'tabbar/pub.png': ['outline/circle-plus', ...QUIET],
  'tabbar/pub-on.png': ['filled/circle-plus', ...PLAIN],
  'tabbar/task.png': ['outline/clipboard-list', ...QUIET],
  'tabbar/task-on.png': ['filled/clipboard-list', ...PLAIN],
  'tabbar/mine.png': ['outline/user', ...QUIET],
  'tabbar/mine-on.png': ['filled/user', ...PLAIN],

  'home/nav/veg.png': ['outline/carrot', ...GREEN],
  'home/nav/fruit.png': ['outline/apple', ...ORANGE],
  'home/nav/other.png': ['outline/basket', ...PURPLE],
  'home/nav/shop.png': ['outline/building-store', ...BLUE],
  'home/nav/market.png': ['outline/chart-line', ...GREEN],
  'home/nav/sell.png': ['outline/arrows-exchange', ...BLUE],
  'home/nav/auction.png': ['outline/gavel', ...ORANGE],
  'home/nav/publish.png': ['outline/send', ...GREEN],
  'home/nav/order.png': ['outline/clipboard-list', ...PURPLE],

  'icons/star-on.png': ['filled/star', ...GOLD],
  'icons/star-off.png': ['filled/star', '#d3d9d5'],

  'diy/order-pending.png': ['outline/file-time', ...PLAIN],
  'diy/order-awaitpay.png': ['outline/wallet', ...PLAIN],
  'diy/order-confirmed.png': ['outline/package', ...PLAIN],
  'diy/order-delivering.png': ['outline/truck-delivery', ...PLAIN],
  'diy/order-finished.png': ['outline/message-star', ...PLAIN],
  'diy/order-cancelled.png': ['outline/circle-x', ...PLAIN],
  'diy/order-rejected.png': ['outline/ban', ...PLAIN],
  'diy/order-disputed.png': ['outline/alert-triangle', ...PLAIN],
  'diy/order-refund.png': ['outline/receipt-refund', ...PLAIN],
  'diy/chevron.png': ['outline/chevron-right', ...QUIET],
  'diy/empty-sales.png': ['outline/report-analytics', ...EMPTY],

  'hall/cert.png': ['filled/rosette-discount-check', ...GOLD],
  'hall/fav.png': ['outline/star', ...QUIET],
  'hall/fav-on.png': ['filled/star', ...GOLD],
  'hall/phone.png': ['outline/phone', ...PLAIN],
  'hall/trend-up.png': ['filled/caret-up', '#e35454'],
  'hall/trend-down.png': ['filled/caret-down', '#0e8e4e'],
  'hall/view-grid-on.png': ['outline/layout-grid', ...PLAIN],
  'hall/view-list-on.png': ['outline/list', ...PLAIN],
  'hall/bid-empty.png': ['outline/gavel', '#76ac91'],
  'hall/empty-auction.png': ['outline/gavel', ...EMPTY],

  'logistics/publish-off.png': ['outline/send', ...QUIET],
  'logistics/publish-on-merchant.png': ['filled/send', ...PLAIN],
  'logistics/hall-off.png': ['outline/truck', ...QUIET],
  'logistics/hall-on-merchant.png': ['filled/truck', ...PLAIN],
  'logistics/order-off.png': ['outline/clipboard-list', ...QUIET],
  'logistics/order-on-merchant.png': ['filled/clipboard-list', ...PLAIN],
  'logistics/receipt-off.png': ['outline/receipt', ...QUIET],
  'logistics/receipt-on-merchant.png': ['filled/receipt', ...PLAIN],
  'logistics/message-off.png': ['outline/message', ...QUIET],
  'logistics/message-on-merchant.png': ['filled/message', ...PLAIN],
  'logistics/mine-off.png': ['outline/user', ...QUIET],
  'logistics/mine-on-merchant.png': ['filled/user', ...PLAIN],
  'logistics/stat-off.png': ['outline/chart-pie', ...QUIET],
  'logistics/stat-on-merchant.png': ['filled/chart-pie', ...PLAIN],
  'logistics/billing-off.png': ['outline/report-money', ...QUIET],
  'logistics/billing-on-merchant.png': ['filled/report-money', ...PLAIN],
  'logistics/perm-off.png': ['outline/shield-lock', ...QUIET],
  'logistics/perm-on-merchant.png': ['filled/shield-lock', ...PLAIN],
  'logistics/hub/ic-truck.png': ['outline/truck', ...GREEN],
  'logistics/hub/ic-order.png': ['outline/clipboard-list', ...PURPLE],
  'logistics/hub/ic-entry.png': ['outline/calendar-plus', ...ORANGE],
  'logistics/hub/ic-booking.png': ['outline/calendar-check', ...BLUE],
  'logistics/hub/ic-publish.png': ['outline/send', ...GREEN],
  'logistics/hub/ic-message.png': ['outline/message', ...BLUE],
  'logistics/hub/ic-address.png': ['outline/map-pin', ...ORANGE],
  'logistics/admin/ic-stat.png': ['outline/chart-pie', ...GREEN],
  'logistics/admin/ic-billing.png': ['outline/report-money', ...ORANGE],
  'logistics/admin/ic-monitor.png': ['outline/truck-delivery', ...BLUE],
  'logistics/admin/ic-stat-order.png': ['outline/truck', ...BLUE],
  'logistics/admin/ic-stat-money.png': ['outline/coins', ...ORANGE],

  'warehouse/home/ico-lease.png': ['outline/building-warehouse', ...GREEN],
  'warehouse/home/ico-appt-in.png': ['outline/package-import', ...BLUE],
  'warehouse/home/ico-scan.png': ['outline/scan', ...ORANGE],
  'warehouse/home/act-move.png': ['outline/arrows-move', ...PURPLE],
  'warehouse/home/ico-appt.png': ['outline/clipboard-check', ...GREEN],
  'warehouse/home/ico-stock.png': ['outline/packages', ...BLUE],
  'warehouse/home/ico-bill.png': ['outline/file-text', ...ORANGE],
  'warehouse/home/ico-stats.png': ['outline/chart-bar', ...PURPLE],
  'warehouse/home/ico-task.png': ['outline/calendar-plus', ...GREEN],
  'warehouse/home/ico-mine.png': ['outline/receipt', ...ORANGE],
  'warehouse/home/ico-bell.png': ['outline/bell', ...PURPLE],

  'quality/home/ico-apply.png': ['outline/clipboard-plus', ...GREEN],
  'quality/home/ico-tests.png': ['outline/microscope', ...BLUE],
  'quality/home/ico-message.png': ['outline/bell', ...PURPLE],
  'quality/home/ico-scan.png': ['outline/scan', ...ORANGE],

  'inventory/in-purchase.png': ['outline/package-import', ...GREEN],
  'inventory/in-sale.png': ['outline/shopping-cart', ...ORANGE],
  'inventory/in-check.png': ['outline/clipboard-check', ...BLUE],
  'inventory/in-stock.png': ['outline/packages', ...PURPLE],
  'inventory/in-ledger.png': ['outline/arrows-up-down', ...BLUE],
  'inventory/in-purchase-list.png': ['outline/file-text', ...GREEN],
  'inventory/in-sale-list.png': ['outline/receipt', ...ORANGE],
  'inventory/in-product.png': ['outline/tags', ...PURPLE],
  'inventory/icon-adjust.png': ['outline/adjustments-horizontal', ...PLAIN],

  'mine/archive.svg': ['outline/folder', ...GREEN],

  'tillpay/role-farmer.svg': ['outline/plant-2', ...GREEN],
  'tillpay/role-broker.svg': ['outline/scale', ...BLUE],
  'tillpay/face-placeholder.svg': ['outline/face-id', ...GREEN],
  'tillpay/face-screen.svg': ['outline/device-mobile', ...GREEN],
  'tillpay/face-no-cover.svg': ['outline/mood-smile', ...GREEN],
  'tillpay/face-light.svg': ['outline/sun', ...GREEN],
  'tillpay/home/info-card.svg': ['outline/id-badge-2', ...GREEN],
  'tillpay/home/message.svg': ['outline/message-circle', ...BLUE],
  'tillpay/home/pending-confirm.svg': ['outline/clipboard-check', ...ORANGE],
  'tillpay/home/account-center.svg': ['outline/wallet', ...PURPLE],
  'tillpay/home/farmer-qualification.svg': ['outline/certificate', ...GREEN],
  'tillpay/home/broker-create.svg': ['outline/file-plus', ...GREEN],
  'tillpay/home/broker-pending-submit.svg': ['outline/file-upload', ...BLUE],
  'tillpay/home/broker-pending-settle.svg': ['outline/coins', ...GREEN],
  'tillpay/home/broker-product.svg': ['outline/plant', ...BLUE],
  'tillpay/home/mine-clock.svg': ['outline/clock', ...ORANGE],
  'tillpay/home/mine-settle.svg': ['outline/coins', ...GREEN],
  'tillpay/home/mine-submit.svg': ['outline/file-upload', ...BLUE],
  'tillpay/home/mine-confirm.svg': ['outline/clipboard-check', ...ORANGE],
  'tillpay/home/tab-home.svg': ['outline/home', ...QUIET],
  'tillpay/home/tab-home-on.svg': ['filled/home', ...PLAIN],
  'tillpay/home/tab-order.svg': ['outline/clipboard-list', ...QUIET],
  'tillpay/home/tab-order-on.svg': ['filled/clipboard-list', ...PLAIN],
  'tillpay/home/tab-mine.svg': ['outline/user', ...QUIET],
  'tillpay/home/tab-mine-on.svg': ['filled/user', ...PLAIN],
}

/** Background pictures of cards: the green of the page headers, with an icon in the corner. */
const BACKGROUNDS = {
  'inventory/hero-bg.jpg': 'outline/packages',
  'warehouse/home/bg-stock.jpg': 'outline/packages',
  'warehouse/home/bg-work.jpg': 'outline/clipboard-list',
  'quality/home/apply-card-bg.jpg': 'outline/test-pipe',
  'quality/home/qc-input-bg.jpg': 'outline/microscope',
  'tillpay/home/hero-market.jpg': 'outline/building-store',
}

// Pictures are drawn one after another, and the first failure ends the script: if an icon's name
// isn't in the package, the files before it are already written, while the later ones and the app
// icon are not. These calls have to stay below the constants, which can't be read before they are
// set. The functions may follow, since declarations are hoisted. All paths are relative, so the
// script must be started in the project's root folder.
for (const [file, drawing] of Object.entries(ICONS)) await draw(file, await icon(...drawing))
for (const [file, drawing] of Object.entries(BACKGROUNDS)) await draw(file, await background(drawing))
await drawAppIcon()

/**
 * Returns the text of an SVG, which `draw` then stores or converts. For `outline/home`, it reads
 * `icons/outline/home.svg` of the installed package.
 */
async function icon(drawing, colour, disc) {
  const source = await readFile(`node_modules/@tabler/icons/icons/${drawing}.svg`, 'utf8')
  // `currentColor` would take the text colour of a surrounding page, which a separate picture
  // doesn't have, so the real colour is written in. The thinner stroke applies where the source
  // has exactly this attribute; a drawing without it passes unchanged.
  const svg = source.replaceAll('currentColor', colour).replace('stroke-width="2"', 'stroke-width="1.75"')
  if (!disc) return svg
  // The icon measures 24 units, and 24 × 1.1667 is 28. With 8 units on either side, it fills 44
  // and sits in the middle of the disc. A change to the scale needs a new offset: half of what
  // remains of 44.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="44" height="44"><circle cx="22" cy="22" r="22" fill="${disc}"/><g transform="translate(8 8) scale(1.1667)">${svg}</g></svg>`
}

async function background(drawing) {
  // Without a third argument, there is no disc, so the bare white drawing can be laid over the
  // green.
  const whiteIcon = await icon(drawing, '#ffffff')
  // The icon becomes 24 × 6 = 144 units wide and high. From 216 and 44, it reaches to 360 and 188,
  // a little beyond the card's 351 by 180, so the right and lower edges cut off a strip of it. The
  // glow ends in its own colour at opacity 0, which lets it fade into the green without a visible
  // rim.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="351" height="180">
    <defs>
      <linearGradient id="green"><stop stop-color="#0c8d51"/><stop offset="1" stop-color="#1b7548"/></linearGradient>
      <radialGradient id="glow" cx=".48" cy=".24" r=".5">
        <stop stop-color="#77d08e" stop-opacity=".65"/><stop offset="1" stop-color="#77d08e" stop-opacity="0"/>
      </radialGradient>
    </defs>
    <rect width="351" height="180" fill="url(#green)"/><rect width="351" height="180" fill="url(#glow)"/>
    <g opacity=".16" transform="translate(216 44) scale(6)">${whiteIcon}</g>
  </svg>`
}

/**
 * The ending of `file` decides the format: `.svg` is stored as text, `.jpg` becomes a JPEG, and
 * anything else is written as PNG.
 */
async function draw(file, svg) {
  const path = `public/static/${file}`
  // Creates folders such as `warehouse/home` on the first run, and does nothing if they exist.
  // Neither way of writing below would create them.
  await mkdir(dirname(path), { recursive: true })
  // Vector files skip the conversion and stay sharp at any size. Trimming first makes the file end
  // with exactly one line break, whatever the source had.
  if (file.endsWith('.svg')) return writeFile(path, `${svg.trim()}\n`)
  // At sharp's usual density of 72, one unit of an SVG is one pixel, so 288 draws four pixels for
  // each. A bare icon of 24 units becomes 96 pixels wide, one with a disc 176, and a background
  // 1404 by 720.
  const picture = sharp(Buffer.from(svg), { density: 288 })
  // JPEG has no transparency, which suits the backgrounds because their rectangles cover the whole
  // area. Icons need PNG to stay clear around the drawing or the disc. The palette limits them to
  // 256 colours, enough for one or two flat colours with smooth edges, and makes the files
  // smaller.
  await (file.endsWith('.jpg') ? picture.jpeg({ mozjpeg: true }) : picture.png({ palette: true, effort: 10 })).toFile(
    path,
  )
}

/**
 * Draws the app icon, and the splash of iOS, from the favicon. Android crops the icon, so its drawing has a wide margin
 * there. iOS rounds the corners itself, so it gets a square.
 */
async function drawAppIcon() {
  const favicon = await readFile('public/favicon.svg', 'utf8')
  // Takes the first path of the favicon only, so all its lines must be in that one, with the data
  // on a single line. The space before `d` keeps attributes such as `id` from matching. Without a
  // match, `exec` returns null and the script stops here.
  const [, lines] = / d="(.+?)"/.exec(favicon)
  // Of the 60 units, 14 are left free on each side, so 32 remain for the drawing in the middle. At
  // 108dp, a unit is 1.8dp. Only the shape comes from the favicon: the colour, the round ends and
  // the stroke width are set here and don't follow a change there. The text must begin with the
  // XML declaration, without a line break before it.
  const drawable = `<?xml version="1.0" encoding="utf-8"?>
<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="108dp"
    android:height="108dp"
    android:viewportWidth="60"
    android:viewportHeight="60">
    <group android:translateX="14" android:translateY="14">
        <path
            android:pathData="${lines}"
            android:strokeColor="#ffffff"
            android:strokeLineCap="round"
            android:strokeWidth="2.4" />
    </group>
</vector>
`
  // Unlike `draw`, this creates no folders: those of the Android project must exist, and so must
  // the iOS ones below.
  await writeFile('android/app/src/main/res/drawable/sign.xml', drawable)

  const images = 'ios/App/App/Assets.xcassets'
  // Removes the first `rx`, the radius of the corners. The pattern expects a whole number:
  // `rx="7"` is found, `rx="7.5"` is not.
  const square = Buffer.from(favicon.replace(/ rx="\d+"/, ''))
  // 2304 is 32 × 72, so each unit of the favicon becomes 32 pixels: a width of 32 units gives the
  // 1024 that an iOS icon needs. App icons there may not be transparent, hence `removeAlpha`. The
  // corners have to be squared before it, because transparent ones would turn into solid patches.
  await sharp(square, { density: 2304 }).removeAlpha().toFile(`${images}/AppIcon.appiconset/icon.png`)
  // The splash starts from the unchanged favicon, so it keeps its round corners and the
  // transparency around them. 756 / 72 draws 10.5 pixels for each unit.
  await sharp(Buffer.from(favicon), { density: 756 }).toFile(`${images}/Splash.imageset/splash.png`)
}
