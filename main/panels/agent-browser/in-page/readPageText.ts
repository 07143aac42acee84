import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
import { pageBody } from "./dom.ts"

export interface PageText {
  readonly text: string
  readonly truncated: boolean
}

/** What the page shows, as its user could copy it. */
export function readPageText({ maxChars }: { readonly maxChars: number }): PageText {
  const body = pageBody()
  const text: string =
    body instanceof HTMLElement ? Reflect.get(HTMLElement.prototype, "innerText", body) : ""
  return { text: clampUtf16(text, maxChars), truncated: text.length > maxChars }
}
