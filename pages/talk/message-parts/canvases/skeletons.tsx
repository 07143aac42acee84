/*
 * Draws placeholders in the shape of a text, of code and of a table, for use until the content is
 * there. They know nothing of that content: counts and widths are constants, apart from the number
 * of text lines, so the shape doesn't jump between renders.
 */
import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** Widths of the lines, in percent: what comes is code, whatever it says. */
const CODE_LINES_CONFIG = [38, 62, 54, 70, 46, 30, 0, 42, 66, 58, 74, 34, 22]
/**
 * Cells beside the narrow column at the start of each row, which isn't counted here.
 */
const TABLE_COLUMNS_COUNT = 4
/**
 * Rows below the header, which is drawn on its own.
 */
const TABLE_ROWS_COUNT = 8

/**
 * Counts from 0: 3 gives 0, 1, 2. A negative count gives an empty list, since Array.from treats a
 * negative length as 0.
 */
const numbersTo = (count: number): readonly number[] => Array.from({ length: count }, (_, n) => n)

/** Stands for a text that is not there yet. */
export function TextSkeleton({ nbLines = 5 }: { readonly nbLines?: number | undefined }) {
  // The short last line counts towards nbLines: 5 gives four full lines and one of two thirds. For
  // 0 or 1 only the short one is left.
  return (
    <div className="flex w-full flex-col items-start gap-3">
      {numbersTo(nbLines - 1).map((line) => (
        <SivoSkeleton key={line} className="h-3.5 w-full" />
      ))}
      <SivoSkeleton className="h-3.5 w-2/3" />
    </div>
  )
}

/**
 * Both columns run over the same 13 widths with the same line height and gap, so each number
 * stands beside its line. The width 0 makes a blank line that still has a number. The direction is
 * fixed, as code runs from left to right in any language.
 */
export function CodeSkeleton() {
  return (
    <div className="flex h-full w-full overflow-hidden" dir="ltr">
      <div className="flex flex-col items-end gap-2 border-e border-default p-3">
        {CODE_LINES_CONFIG.map((_, line) => (
          // oxlint-disable-next-line react/no-array-index-key -- the lines never change places
          <SivoSkeleton key={line} className="h-3 w-4" />
        ))}
      </div>
      <div className="flex min-w-0 flex-1 flex-col gap-2 p-3">
        {CODE_LINES_CONFIG.map((width, line) => (
          // oxlint-disable-next-line react/no-array-index-key -- the lines never change places
          <SivoSkeleton key={line} className="h-3" style={{ width: `${width}%` }} />
        ))}
      </div>
    </div>
  )
}

/**
 * The empty box in the header is as wide as the first box of each row, so that the columns below
 * line up.
 */
export function TableSkeleton() {
  return (
    <div className="flex h-full w-full flex-col overflow-hidden">
      <div className="flex border-y border-default bg-muted">
        <div className="h-8 w-10 shrink-0" />
        {numbersTo(TABLE_COLUMNS_COUNT).map((column) => (
          <TableCell key={column} />
        ))}
      </div>
      {numbersTo(TABLE_ROWS_COUNT).map((row) => (
        <div key={row} className="flex border-b border-default">
          <div className="flex h-8 w-10 shrink-0 items-center justify-center">
            <SivoSkeleton className="size-3.5" />
          </div>
          {numbersTo(TABLE_COLUMNS_COUNT).map((column) => (
            <TableCell key={column} />
          ))}
        </div>
      ))}
    </div>
  )
}

/**
 * Header and rows share this cell. Each takes an equal part of the width that the first box
 * leaves.
 */
function TableCell() {
  return (
    <div className="flex min-w-0 flex-1 items-center border-s border-default px-2">
      <SivoSkeleton className="h-3 w-3/5" />
    </div>
  )
}
