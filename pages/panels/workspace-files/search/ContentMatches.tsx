import { useMemo } from "react"
import { nameOfPath } from "#shared/desktop/links/index.ts"
import type { ContentMatch } from "#shared/desktop/modules/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import { MatchPreview } from "./MatchPreview.tsx"
import type { OpenResult } from "./SearchResults.tsx"

export interface ContentMatchesProps {
  readonly t: ModuleTranslator
  readonly matches: readonly ContentMatch[]
  readonly onOpen: OpenResult
}

/** The lines that hold a text, file by file. */
export function ContentMatches({ t, matches, onOpen }: ContentMatchesProps) {
  const files = useMemo(() => {
    const byPath = [...Map.groupBy(matches, ({ path }) => path)]
    // They come as they are found, on several threads.
    return byPath.toSorted(([left], [right]) => (left < right ? -1 : 1))
  }, [matches])
  return (
    <div
      role="region"
      aria-label={t("search_results")}
      className="min-h-0 flex-1 overflow-y-auto pb-2"
    >
      {files.map(([path, matches], index) => (
        <section
          key={path}
          aria-label={path}
          // Hundreds of files: those out of sight are neither laid out nor painted.
          style={{ containIntrinsicSize: `auto ${(matches.length + 1) * ROW_REM}rem` }}
          className="[content-visibility:auto]"
        >
          <h3
            dir="ltr"
            title={path}
            className="flex h-6 items-center gap-1.5 px-3 text-ui-xs font-medium"
          >
            <span className="max-w-full shrink-0 truncate">{nameOfPath(path)}</span>
            <span className="min-w-0 truncate font-regular text-subtle">
              {path.slice(0, -nameOfPath(path).length - 1)}
            </span>
          </h3>
          {matches.map((match) => (
            <button
              key={`${match.line}:${match.startColumn}`}
              type="button"
              dir="ltr"
              aria-description={t("search_line", { line: match.line })}
              onClick={({ detail }) =>
                onOpen(path, detail > 1 ? "kept-open" : "preview", index + 1, rangeOf(match))
              }
              className="flex h-6 w-full items-center gap-2 px-3 text-start font-mono text-ui-xs -outline-offset-2 hover:bg-state-hover"
            >
              <span className="w-8 shrink-0 text-end text-subtle tabular-nums">{match.line}</span>
              <MatchLine match={match} />
            </button>
          ))}
        </section>
      ))}
    </div>
  )
}

/** Where there is little room, what stands before the match gives way first. */
function MatchLine({ match: { preview, ranges } }: { readonly match: ContentMatch }) {
  const start = ranges[0]?.start ?? 0
  const found = {
    preview: preview.slice(start),
    ranges: ranges.map((range) => ({ start: range.start - start, end: range.end - start }))
  }
  return (
    // Not "truncate", which drops the space before the match.
    <span className="flex min-w-0 whitespace-pre text-muted">
      <span dir="rtl" className="min-w-[4ch] shrink-[999] overflow-hidden text-ellipsis">
        <bdi dir="ltr">
          {preview.slice(0, start)}
          {/* Blanks at the end of a line go where the line goes, here to the left. This one has an end of its own. */}
          <span className="inline-block" />
        </bdi>
      </span>
      <span className="min-w-0 overflow-hidden text-ellipsis">
        <MatchPreview match={found} />
      </span>
    </span>
  )
}

/** As high as the classes make a row. */
const ROW_REM = 1.5

const rangeOf = ({ line, startColumn, endColumn }: ContentMatch) => ({
  line,
  startColumn,
  endLine: line,
  endColumn
})
