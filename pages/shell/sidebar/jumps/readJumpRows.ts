export const JUMP_TARGET_ATTRIBUTE = "data-jump-target"
export const JUMP_ROW_ID_ATTRIBUTE = "data-jump-row-id"

export interface JumpRow {
  readonly rowId: string
  /** What a jump to the row opens. */
  readonly target: string
}

/** The sidebar's rows that can be jumped to, from the top. */
export function readJumpRows(root: Element | null): readonly JumpRow[] {
  const rows = new Map<string, JumpRow>()
  for (const row of root?.querySelectorAll(`[${JUMP_TARGET_ATTRIBUTE}]`) ?? []) {
    const target = row.getAttribute(JUMP_TARGET_ATTRIBUTE)
    const rowId = row.getAttribute(JUMP_ROW_ID_ATTRIBUTE)
    // What is inert is on its way out, and what is folded away cannot be seen.
    const isThere = !row.closest("[inert]") && row.checkVisibility()
    if (!target || !rowId || rows.has(target) || !isThere) continue
    rows.set(target, { rowId, target })
  }
  return [...rows.values()]
}
