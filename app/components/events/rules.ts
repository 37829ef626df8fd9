import { h, type VNode } from 'vue'

/** What stays of a text that the service sends as HTML: paragraphs, lists and emphasis. Nothing in it can run, load or lead away. */
const kept = new Set(['P', 'UL', 'OL', 'LI', 'H2', 'H3', 'B', 'STRONG', 'BR'])
const dropped = new Set(['SCRIPT', 'STYLE', 'TEMPLATE', 'IFRAME', 'OBJECT', 'TITLE'])

const read = (node: Node): (VNode | string)[] => {
  if (node instanceof Text) return [node.data]
  if (!(node instanceof Element) || dropped.has(node.tagName)) return []
  const content = [...node.childNodes].flatMap(read)
  return kept.has(node.tagName) ? [h(node.tagName.toLowerCase(), content)] : content
}

export const readRules = (html: string) => read(new DOMParser().parseFromString(html, 'text/html').body)
