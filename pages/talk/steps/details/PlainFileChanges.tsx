import { cn } from "../../../base/design-system/index.ts"
import { withKeys } from "../withKeys.ts"
import type { FileChangesProps } from "./FileChangeDetails.tsx"
import { FileHeading } from "./FileHeading.tsx"
import { getDiffRuns, type DiffRun } from "./getDiffRuns.ts"

/** What was changed in files, line by line, before there are colours, or where they would take too long. */
export function PlainFileChanges({ operations, endMark }: FileChangesProps) {
  return (
    // The keyboard scrolls it too: its lines are as long as they are.
    <div tabIndex={0} className="max-h-100 overflow-auto overscroll-contain py-2.5">
      <div dir="ltr" className="w-max min-w-full text-left text-code">
        {withKeys(operations, ({ uri }) => uri).map(([key, operation]) => (
          <section key={key} aria-label={operation.fileName}>
            {operations.length > 1 && <FileHeading operation={operation} among={operations} />}
            {withKeys(
              operation.diffBlocks.flatMap(({ removed, added }) => getDiffRuns(removed, added)),
              ({ kind }) => kind
            ).map(([key, run]) => (
              <Lines key={key} run={run} />
            ))}
          </section>
        ))}
        {endMark}
      </div>
    </div>
  )
}

const looks = {
  same: { sign: " ", className: "" },
  removed: { sign: "−", className: "bg-diff-removed" },
  added: { sign: "+", className: "bg-diff-added" }
} as const

/** One element for many lines: a new file may have thousands. */
function Lines({ run: { kind, lines } }: { readonly run: DiffRun }) {
  const { sign, className } = looks[kind]
  const Element = kind === "same" ? "div" : kind === "removed" ? "del" : "ins"
  return (
    <Element className={cn("flex pe-hang no-underline", className)}>
      <pre aria-hidden className="w-hang shrink-0 text-center text-subtle select-none">
        {lines.map(() => sign).join("\n")}
      </pre>
      <pre>{lines.join("\n")}</pre>
    </Element>
  )
}
