import { useState } from "react"
import { SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { UndoLine, type UndoLineProps } from "./UndoLine.tsx"

/** An answer may have changed files a hundred times. */
const SHOWN_COUNT = 3

export interface UndoListProps extends Pick<UndoLineProps, "undo"> {
  /** The oldest first. */
  readonly changes: readonly Omit<UndoLineProps, "undo">[]
}

/** Tool calls that have changed files. */
export function UndoList({ changes, undo }: UndoListProps) {
  const t = useTranslations("Chat.change_set_undo")
  const [isWhole, setIsWhole] = useState(false)
  // One more line says as much as a button would.
  const isFolded = !isWhole && changes.length > SHOWN_COUNT + 1
  return (
    <section aria-label={t("title")} className="mt-2 text-ui-sm text-muted">
      <ul className="flex flex-col gap-y-1">
        {changes.slice(isFolded ? -SHOWN_COUNT : 0).map((change) => (
          <UndoLine key={change.call.id} {...change} undo={undo} />
        ))}
      </ul>
      {isFolded && (
        <SivoButton variant="ghost" size="xs" onClick={() => setIsWhole(true)}>
          {t("show_all", { count: changes.length })}
        </SivoButton>
      )}
    </section>
  )
}
