/*
 * Lists the rows a caller has found for a mention and lets the user pick one by key or pointer
 * while the focus stays in the editor. The caller owns the rows and the trigger; this component
 * keeps only which row is active. Arrow keys and pointer moves both go through `choose`, and a
 * pick is reported as an index into `rows`. After each render the trigger is told how many rows
 * there are.
 */
import { Fragment, useEffect, useId, useState, type ReactNode } from "react"
import { SivoBadge } from "../../../base/design-system/index.ts"
import { FocusTriggerPopover, useNavigationListener } from "../../../editors/rich-text/index.ts"
import { useEditor } from "../editor/EditorContext.ts"
import { List } from "./list/List.tsx"
import { MenuRow } from "./MenuRow.tsx"
import type { MentionTrigger } from "./useMentionTrigger.ts"

/**
 * Rows of one group have to stand together: a heading is drawn wherever `group` differs from the
 * row before, so the groups A, B, A would show A twice.
 */
export interface ComposerMentionRow {
  readonly key: string
  readonly icon: ReactNode
  readonly label: string
  readonly meta: string | null
  /** Stands above the first row of the group. */
  readonly group?: string | undefined
  readonly tag?: string | undefined
}

export interface ComposerMentionMenuProps {
  readonly trigger: MentionTrigger
  readonly label: string
  readonly rows: readonly ComposerMentionRow[]
  /** Stands there without rows. Null: nothing does. */
  readonly emptyText: string | null
  /**
   * The index counts in the `rows` of the current render.
   */
  readonly onPick: (index: number) => void
}

/** Behind "@": whom a message can call. */
export function ComposerMentionMenu({
  trigger,
  label,
  rows,
  emptyText,
  onPick
}: ComposerMentionMenuProps) {
  const editor = useEditor()
  const listId = useId()
  // The query is stored with the key so that a choice expires by itself. If a row was chosen at
  // "an" and the query becomes "ann", the two differ, `activeKey` is "" and the first row is
  // active again, without an effect to reset it.
  const [chosen, setChosen] = useState({ query: trigger.query, key: "" })
  // With each letter the best match is chosen again.
  const activeKey = chosen.query === trigger.query ? chosen.key : ""
  // `findIndex` gives -1 when the chosen row has gone, which becomes row 0.
  const active = Math.max(
    0,
    rows.findIndex(({ key }) => key === activeKey)
  )
  const choose = (key: string): void => setChosen({ query: trigger.query, key })
  const { tellRows } = trigger
  // Without a dependency list it runs after each render, so the trigger's count follows the rows.
  useEffect(() => tellRows(rows.length))
  useNavigationListener({
    onNavigation(navigation) {
      if (navigation === "choose") {
        // With an empty list, the key picks nothing.
        if (rows[active]) onPick(active)
      } else if (navigation !== "close") {
        const next = active + (navigation === "next" ? 1 : -1)
        // `at` counts negative indexes from the end: of three rows, going back from 0 gives -1,
        // the last one, and going on from 2 gives 3 % 3 = 0. Without rows the index is NaN, `at`
        // finds nothing and the key is "".
        choose(rows.at(next % rows.length)?.key ?? "")
      }
    }
  })
  const isEmpty = rows.length === 0
  return (
    <FocusTriggerPopover
      editor={editor}
      isOpen
      isVisible={!isEmpty || emptyText !== null}
      position={trigger.position}
      placement="top-start"
      label={label}
      {...(!isEmpty && { activeOptionId: `${listId}${active}` })}
      className="max-h-[min(20rem,var(--radix-popper-available-height))] w-80 max-w-[calc(100vw-32px)] overflow-y-auto p-0"
      onClose={trigger.close}
    >
      <List>
        {isEmpty && <p className="px-2 py-1 text-ui-sm text-muted">{emptyText}</p>}
        {rows.map(({ key, icon, label: name, meta, group, tag }, index) => (
          <Fragment key={key}>
            {group !== undefined && group !== rows[index - 1]?.group && (
              <p role="presentation" className="px-2 pt-1.5 pb-0.5 text-ui-xs text-subtle">
                {group}
              </p>
            )}
            <MenuRow
              id={`${listId}${index}`}
              place={{ number: index + 1, of: rows.length }}
              isActive={index === active}
              onPoint={() => choose(key)}
              onChoose={() => onPick(index)}
            >
              <span className="flex h-6 min-w-0 items-center gap-2 ps-1">
                <span aria-hidden className="grid size-4 shrink-0 place-items-center">
                  {icon}
                </span>
                <bdi className="shrink-0 truncate">{name}</bdi>
                <bdi className="min-w-0 flex-1 truncate text-ui-xs text-subtle">{meta}</bdi>
                {tag !== undefined && <SivoBadge>{tag}</SivoBadge>}
              </span>
            </MenuRow>
          </Fragment>
        ))}
      </List>
    </FocusTriggerPopover>
  )
}
