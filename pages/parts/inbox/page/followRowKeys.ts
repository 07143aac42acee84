import type { KeyboardEvent } from "react"
import { flushSync } from "react-dom"
import { followListKey } from "./shownInbox.ts"

export const findRow = (list: HTMLElement | null, key: string | null) =>
  [...(list?.querySelectorAll<HTMLElement>("[data-inbox-key]") ?? [])]
    .find(({ dataset }) => dataset["inboxKey"] === key)
    ?.querySelector("button")

/** For a list of rows: arrow keys go through them. `keys` are all of them, in their order. */
export function followRowKeys(
  event: KeyboardEvent<HTMLElement>,
  keys: readonly string[],
  choose: (key: string) => void
): void {
  const list = event.currentTarget
  const row = (event.target as Element).closest<HTMLElement>("[data-inbox-key]")
  const key = row && followListKey(event.key, keys, row.dataset["inboxKey"] ?? "")
  if (key === null) return
  event.preventDefault()
  // Of a long list it may not be drawn yet.
  flushSync(() => choose(key))
  const button = findRow(list, key)
  button?.focus({ preventScroll: true })
  button?.scrollIntoView({ block: "nearest" })
}
