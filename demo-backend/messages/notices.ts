/*
 * Holds the public documents and the market's notices, and serves them one at a time, by code or
 * by id. Documents are a constant shared by all markets, while notices are created per market and
 * have creation times relative to now, such as `-200m`. The notices have a second reader: `./news`
 * turns each into an inbox message, which shows `summary` and not `noticeContent`.
 */
import { Hono } from 'hono'
import type { NoticeRecord, PublicDocument } from '@/api/notices'
import type { Tour } from '../app'
import { ok, refuse } from '../envelope'
import { perMarket, isSameId } from '../market'
import type { Demo } from '../session'

/**
 * Besides the normal pages, this visits the gaps: a missing `code`, a missing `id`, and notice
 * 9993, which has no `noticeContent`.
 */
export const TOUR: Tour[] = [
  { url: '/pages-user/doc/agreement?code=service_agreement' },
  { url: '/pages-user/doc/agreement?code=privacy_policy' },
  { url: '/pages-user/doc/agreement', note: '没有文档' },
  { url: '/pages-user/notice/detail?id=9991' },
  { url: '/pages-user/notice/detail?id=9993', note: '没有正文' },
  { url: '/pages-user/notice/detail', note: '没有公告' },
]

/**
 * The keys are the codes in the request path, so a document added here can be requested without a
 * new route. `docContent` is an HTML fragment.
 */
const DOCUMENTS: Record<string, PublicDocument> = {
  service_agreement: {
    docTitle: '服务协议',
    docVersion: '2.1',
    updateTime: '2026-03-01 10:00:00',
    docContent: `
      <p>欢迎使用丰屿湾市场。注册或登录前，请您仔细阅读本协议，特别是<strong>加粗</strong>的内容。</p>
      <h3>一、服务内容</h3>
      <p>平台为市场内外的商户、采购商、种植户和司机提供商品发布、报价、下单、结算、运输与检测预约等服务。</p>
      <h3>二、账号与安全</h3>
      <ul>
        <li>一个手机号对应一个账号，请勿出借或转让。</li>
        <li>登录密码与签章手势由您自行保管，<strong>用其完成的签署视为您本人的意思表示。</strong></li>
        <li>更换手机号前，请先完成未了结的订单。</li>
      </ul>
      <h3>三、交易规则</h3>
      <p>展示价仅供参考，成交价以双方确认的订单为准。卖家应按订单约定的品种、等级和数量交货；到货不符的，买家应在收货当日提出。</p>
      <table>
        <thead><tr><th>事项</th><th>时限</th></tr></thead>
        <tbody>
          <tr><td>卖家确认订单</td><td>下单后 24 小时内</td></tr>
          <tr><td>买家提出售后</td><td>收货当日 18:00 前</td></tr>
        </tbody>
      </table>
      <h3>四、食品安全</h3>
      <p>入场商品须经市场检测。检测不合格的商品不得交易，由市场按规定处置。</p>
      <h3>五、协议变更</h3>
      <p>协议更新后会在本页公布。您继续使用服务，即表示接受更新后的协议。</p>`,
  },
  privacy_policy: {
    docTitle: '隐私政策',
    docVersion: '1.4',
    updateTime: '2026-03-01 10:00:00',
    docContent: `
      <p>我们只收集办理业务所必需的信息，并告诉您用在哪里。</p>
      <h3>我们收集什么</h3>
      <ul>
        <li>手机号：登录和接收验证码。</li>
        <li>企业证照与联系人：入驻审核、签订合同。</li>
        <li>位置：仅在您查看附近货源时使用。</li>
        <li>相机与相册：仅在您扫码或上传图片时使用。</li>
      </ul>
      <h3>我们与谁共享</h3>
      <p>只与您的交易对方、承运司机和结算银行共享完成该笔交易所需的信息。</p>
      <h3>您的权利</h3>
      <p>您可以随时在「资料设置」中查看和更正信息，或拨打市场服务电话注销账号。</p>`,
  },
}

/** The market's notices. `summary` is the text of the message that announces one. */
export const notices = perMarket(
  (): (NoticeRecord & { noticeTitle: string; createTime: string; summary: string })[] => [
    {
      noticeId: 9991,
      noticeType: '2',
      noticeTitle: '冬季开市时间调整',
      summary: '市场提前到 2:00 开市，进场车辆请提前一天预约。',
      noticeContent: `
      <p>各位商户、司机：</p>
      <p>为方便早市配送，即日起市场<strong>提前到 2:00 开市</strong>，18:00 闭市时间不变。</p>
      <ol>
        <li>进场车辆请提前一天在 App 预约，凭预约码从东门进场。</li>
        <li>蔬菜车辆走 1 号通道，水果车辆走 3 号通道。</li>
        <li>检测站 1:30 开始收样。</li>
      </ol>
      <p>丰屿湾市场运营部</p>`,
      createTime: '-1d 10:00',
    },
    {
      noticeId: 9992,
      noticeType: '1',
      noticeTitle: '明后两天有雪，请做好防冻',
      summary: '棚菜到货可能推迟，露天摊位请盖好保温被。',
      noticeContent: '<p>气象台预报明后两天有小到中雪。棚菜到货可能推迟，露天摊位请盖好保温被，司机请减速慢行。</p>',
      createTime: '-200m',
    },
    {
      noticeId: 9993,
      noticeType: '1',
      noticeTitle: '东门地磅今日检修，车辆请走南门',
      summary: '东门地磅今日检修，车辆请走南门，预计 12:00 恢复。',
      createTime: '-280m',
    },
  ],
)

export const routes = new Hono<Demo>()

// `refuse` is only called if the lookup finds nothing. An unknown code is thus refused, whereas an
// unknown notice below gets a normal answer with `null`.
routes.get('/app/doc/public/:code', (c) => ok(c, DOCUMENTS[c.req.param('code')] ?? refuse('文档不存在')))

routes.get('/app/notice/:id', (c) => {
  // The path yields a string and `noticeId` is a number, so `===` would never match `'9991'` with
  // 9991.
  const notice = notices(c.var.market).find(({ noticeId }) => isSameId(noticeId, c.req.param('id')))
  // The type argument only matters to the compiler. It doesn't remove `summary` from the object
  // that is passed on.
  return ok<NoticeRecord | null>(c, notice ?? null)
})
