import { useLayoutEffect, useRef, useState } from "react"
import type { NodeRow } from "./treeRows.ts"

/** The Tab key stops at one row, and arrows lead from there. */
export function useRowFocus(rows: readonly NodeRow[], activeKey: string | undefined) {
  const box = useRef<HTMLDivElement>(null)
  const [focusedKey, setFocusedKey] = useState<string>()
  /** Has the focus as soon as it is there: the host may be slow to take over a change. */
  const awaitedKey = useRef<string>(undefined)
  const has = (key: string | undefined): boolean => rows.some((row) => row.key === key)
  const tabStopKey = [focusedKey, activeKey].find(has) ?? rows[0]?.key

  const findRow = (key: string): HTMLElement | null =>
    box.current?.querySelector<HTMLElement>(`[data-key="${CSS.escape(key)}"]`) ?? null
  useLayoutEffect(() => {
    const row = awaitedKey.current === undefined ? null : findRow(awaitedKey.current)
    if (!row) return
    awaitedKey.current = undefined
    row.focus()
  })
  const lastActiveKey = useRef(activeKey)
  useLayoutEffect(() => {
    if (activeKey === undefined || activeKey === lastActiveKey.current) return
    lastActiveKey.current = activeKey
    // A host can open a file that lies far down.
    findRow(activeKey)?.scrollIntoView({ block: "nearest" })
  })
  return {
    box,
    tabStopKey,
    setFocusedKey,
    focusRow: (key: string): void => {
      awaitedKey.current = key
      setFocusedKey(key)
    }
  }
}
