// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { h, render } from 'vue'
import { readRules } from './rules'

it('keeps text, paragraphs and lists of a text from outside, and nothing that runs, loads or leads away', () => {
  const place = document.createElement('div')
  // Script goes with its content, while the link is only unwrapped and leaves its text. Attributes
  // vanish because h gets none, and the escaped b stays plain text.
  const html = `<h3 onclick="x()">规则</h3><script>x()</script><ul><li>一 &lt;b&gt;</li></ul><img src=x onerror="x()"><a href="javascript:x()">去</a>`
  render(h('div', readRules(html)), place)
  expect(place.innerHTML).toBe('<div><h3>规则</h3><ul><li>一 &lt;b&gt;</li></ul>去</div>')
})
