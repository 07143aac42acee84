/*
 * Renders a unified patch as coloured lines in a horizontally scrolling block. The parser splits
 * the text into kinds and contents without signs; the two tables here map each kind to a
 * background or text colour and to the sign drawn in its own column.
 */
import { useMemo } from "react"
import { cn, ListPages } from "../../../base/design-system/index.ts"
import { parseUnifiedPatchLines, type PatchViewLine } from "./parseUnifiedPatchLines.ts"

const styles: Readonly<Record<PatchViewLine["kind"], string>> = {
  addition: "bg-diff-added",
  deletion: "bg-diff-removed",
  hunk: "text-brand",
  metadata: "text-subtle",
  context: ""
}
/**
 * Kinds without an entry get a blank in the sign column, which keeps all contents aligned.
 */
const signs: Partial<Record<PatchViewLine["kind"], string>> = { addition: "+", deletion: "-" }

/** Changes line by line, as the files have them. */
export function KnowledgeVersionPatchDiff({ patch }: { readonly patch: string }) {
  // Lines have no identity of their own, so their position becomes the key.
  const lines = useMemo(
    () => parseUnifiedPatchLines(patch).map((line, index) => ({ line, index })),
    [patch]
  )
  return (
    <div
      dir="ltr"
      className="overflow-x-auto rounded-card-md border border-default py-2 font-mono text-code select-text"
    >
      <div className="w-max min-w-full">
        <ListPages items={lines} getKey={({ index }) => index} pageLength={200}>
          {({ line: { kind, content } }) => (
            <div className={cn("flex px-3 whitespace-pre", styles[kind])}>
              <span aria-hidden={signs[kind] === undefined} className="w-5 shrink-0 select-none">
                {signs[kind] ?? " "}
              </span>
              {content || " "}
            </div>
          )}
        </ListPages>
      </div>
    </div>
  )
}
