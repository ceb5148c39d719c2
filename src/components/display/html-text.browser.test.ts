/*
 * Renders markup through the component and compares what reaches the page, as a string, with what
 * may stay. Formatting, pictures and text survive, while scripts, event handlers, frames and forms
 * don't.
 */
import { expect, it } from 'vitest'
import { render } from 'vitest-browser-vue'
import HtmlText from './html-text.vue'

// What remains differs by case. A script goes with its content, but a form or a link with a script
// address loses only its tag and keeps its text. `id`, `for` and `autoplay` are dropped from
// elements that stay.
it.each([
  { html: '<p>公告<script>ran()</script></p>', safe: '<p>公告</p>' },
  { html: '<img src="/goods/apple.svg" onerror="ran()">', safe: '<img src="/goods/apple.svg">' },
  { html: '<p onclick="ran()" style="color: red">公告</p>', safe: '<p style="color: red">公告</p>' },
  { html: '<a href="javascript:ran()">公告</a>', safe: '公告' },
  { html: '<map name="m"><area href="https://example.com" shape="default"></map>公告', safe: '公告' },
  { html: '<p id="question">公告</p><label for="send">看图</label>', safe: '<p>公告</p><label>看图</label>' },
  { html: '<video src="/film.mp4" autoplay></video>', safe: '<video src="/film.mp4"></video>' },
  { html: '<svg onload="ran()"></svg><iframe src="https://example.com"></iframe>公告', safe: '公告' },
  { html: '<meta http-equiv="refresh" content="0;url=https://example.com">公告', safe: '公告' },
  { html: '<form action="https://example.com"><input autofocus onfocus="ran()">公告</form>', safe: '公告' },
  { html: '<object data="https://example.com"></object><base href="https://example.com">公告', safe: '公告' },
])('shows $html as $safe', ({ html, safe }) => {
  const { container } = render(HtmlText, { props: { html } })
  expect(container.firstElementChild!.innerHTML).toBe(safe)
})
