import { cn } from "../../../base/design-system/index.ts"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import { withKeys } from "../withKeys.ts"
import { DetailsCard } from "./DetailsCard.tsx"
import { getDiffRuns, type DiffRun } from "./getDiffRuns.ts"

/** What was changed in files, line by line. */
export function FileChangeDetails({
  operations
}: {
  readonly operations: readonly FileOperationDisplay[]
}) {
  return (
    // The keyboard scrolls it too: its lines are as long as they are.
    <DetailsCard tabIndex={0} className="px-0">
      <div dir="ltr" className="w-max min-w-full text-left text-code">
        {withKeys(operations, ({ uri }) => uri).map(([key, { fileName, diffBlocks }]) => (
          <section key={key} aria-label={fileName}>
            {operations.length > 1 && (
              <h5 className="px-hang py-1 font-mono text-code font-normal text-subtle">
                {fileName}
              </h5>
            )}
            {withKeys(
              diffBlocks.flatMap(({ removed, added }) => getDiffRuns(removed, added)),
              ({ kind }) => kind
            ).map(([key, run]) => (
              <Lines key={key} run={run} />
            ))}
          </section>
        ))}
      </div>
    </DetailsCard>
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
