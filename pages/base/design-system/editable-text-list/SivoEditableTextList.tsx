import { useRef, useState, type ComponentProps } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconPlus, IconTrash } from "../icons/actions.tsx"
import { cn } from "../kit/cn.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { EditableListRow } from "./EditableListRow.tsx"
import { keepRowIds } from "./keepRowIds.ts"

export interface SivoEditableTextListProps extends Omit<ComponentProps<"ul">, "onChange"> {
  readonly items: readonly string[]
  /** Saves the whole new list. Where it gives a promise, nothing else is saved until that settles. */
  readonly onChange: (nextItems: readonly string[]) => unknown
  /** Whether a text may stand beside the others. None is ever empty. */
  readonly accepts?: ((text: string, others: readonly string[]) => boolean) | undefined
  /** Says why a text may not stand there. */
  readonly refusal?: string | undefined
  /** On the button that adds a text, and the name of its field. */
  readonly addLabel: string
}

/** Short texts that are changed where they stand. Leaving a field saves it, as Enter does. */
export function SivoEditableTextList({
  items,
  onChange,
  accepts,
  refusal,
  addLabel,
  className,
  ...elementProps
}: SivoEditableTextListProps) {
  const t = useUiTranslations("Ui.components.editableTextList")
  const [isCommitting, setIsCommitting] = useState(false)
  // The state is only up to date after the next drawing; two saves can come before it.
  const isCommittingRef = useRef(false)
  const addButton = useRef<HTMLElement>(null)
  const [rows, setRows] = useState(() => keepRowIds([], items))
  if (rows.length !== items.length || rows.some(({ text }, index) => text !== items[index])) {
    setRows(keepRowIds(rows, items))
  }

  const runCommit = (
    nextItems: readonly string[],
    onCommitted: () => void,
    onFailed: () => void
  ) => {
    // Not saved: the row keeps its text, and may try again.
    if (isCommittingRef.current) {
      onFailed()
      return
    }
    const setCommitting = (isNow: boolean) => {
      isCommittingRef.current = isNow
      setIsCommitting(isNow)
    }
    let saving: unknown
    try {
      saving = onChange(nextItems)
    } catch {
      onFailed()
      return
    }
    if (!isPromise(saving)) {
      onCommitted()
      return
    }
    setCommitting(true)
    const end = (tellRow: () => void) => () => {
      setCommitting(false)
      tellRow()
    }
    saving.then(end(onCommitted), end(onFailed))
  }
  const remove = (index: number) =>
    runCommit(items.toSpliced(index, 1), () => addButton.current?.focus(), ignore)

  return (
    <ul {...elementProps} className={cn("flex flex-col gap-0.5", className)}>
      {rows.map(({ id, text }, index) => (
        <li key={id}>
          <EditableListRow
            item={text}
            label={t("text")}
            isBusy={isCommitting}
            accepts={(draft) => accepts?.(draft, items.toSpliced(index, 1)) ?? true}
            refusal={refusal}
            onCommit={(draft, ...callbacks) => runCommit(items.with(index, draft), ...callbacks)}
          >
            {(buttonProps) => (
              <div className="group/item flex items-center gap-1">
                <button
                  {...buttonProps}
                  type="button"
                  aria-label={t("edit", { text })}
                  className="h-7 min-w-0 flex-1 truncate rounded-control px-2.25 text-ui-sm text-default hover:bg-state-hover"
                >
                  <bdi>{text}</bdi>
                </button>
                <SivoButton
                  variant="ghost-muted"
                  mode="icon-only"
                  icon={IconTrash}
                  aria-label={t("remove", { text })}
                  isDisabled={isCommitting}
                  onClick={() => remove(index)}
                />
              </div>
            )}
          </EditableListRow>
        </li>
      ))}
      <li>
        <EditableListRow
          item=""
          label={addLabel}
          isBusy={isCommitting}
          accepts={(draft) => accepts?.(draft, items) ?? true}
          refusal={refusal}
          onCommit={(draft, ...callbacks) => runCommit([...items, draft], ...callbacks)}
        >
          {(buttonProps) => (
            <SivoButton {...buttonProps} ref={addButton} variant="ghost" icon={IconPlus}>
              {addLabel}
            </SivoButton>
          )}
        </EditableListRow>
      </li>
    </ul>
  )
}

function isPromise(value: unknown): value is PromiseLike<unknown> {
  return typeof (value as PromiseLike<unknown> | undefined)?.then === "function"
}

/** The text stays, and its owner says why. */
function ignore(): void {}
