import { COPY_SOURCE_ATTRIBUTE } from "../../../base/design-system/index.ts"

/** Puts in place of what only this page can show what any other program can. */
export function replaceUnpasteable(element: Element): void {
  for (const formula of element.querySelectorAll("[data-formula]")) {
    const text = formula.getAttribute("data-formula") ?? ""
    if (formula.localName === "div") formula.replaceChildren(`$$${text}$$`)
    else formula.replaceWith(`$${text}$`)
  }
  for (const frame of element.querySelectorAll(".markdown-fenced-code-root")) {
    const code = frame.querySelector("code")
    if (!code) continue
    const block = document.createElement("pre")
    block.textContent = code.textContent
    frame.replaceWith(block)
  }
  // The values of a chart stand in a table beside it. What hovers over it belongs to the page.
  for (const drawing of element.querySelectorAll("[aria-hidden]:has(canvas)")) drawing.remove()
  for (const field of element.querySelectorAll<HTMLInputElement>("input:not([type=checkbox])")) {
    field.replaceWith(field.value)
  }
  for (const picture of element.querySelectorAll(`img[${COPY_SOURCE_ATTRIBUTE}]`)) {
    picture.setAttribute("src", picture.getAttribute(COPY_SOURCE_ATTRIBUTE) ?? "")
    picture.removeAttribute(COPY_SOURCE_ATTRIBUTE)
  }
}
