import { createElement, type ReactNode } from "react"

/** The same as elements alone: what it costs to draw them, whatever they are made of. */
export function toPlainElement(element: Element, index: number): ReactNode {
  const { class: className, ...attributes } = Object.fromEntries(
    [...element.attributes].map(({ name, value }) => [name, value])
  )
  delete attributes["style"]
  const children = [...element.childNodes].map((child, place) =>
    child instanceof Element ? toPlainElement(child, place) : child.textContent
  )
  return createElement(element.localName, { ...attributes, className, key: index }, ...children)
}
