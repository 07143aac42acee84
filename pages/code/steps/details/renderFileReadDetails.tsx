/*
 * Lists the files that were read, one row for each operation with its lines. Where linkFile gives
 * null or undefined, the plain file name stands instead.
 */
import type { ReactNode } from "react"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import { DetailsCard } from "./DetailsCard.tsx"

type FileRead = Pick<
  FileOperationDisplay,
  "key" | "uri" | "href" | "fileName" | "lineStart" | "linesRead"
>

/** Which lines of which files were read. `linkFile` may make a link of a file's name. */
export function renderFileReadDetails(
  operations: readonly FileRead[],
  linkFile: (href: string | undefined, fileName: string) => ReactNode
): ReactNode {
  // Undefined and not an empty card, so that a caller can tell there is nothing to show.
  if (operations.length === 0) return undefined
  // The last line is included: from 10 with 5 lines read gives 10-14. Without a count only the
  // start is shown, which is 1 if unknown.
  return (
    <DetailsCard>
      <ul dir="ltr" className="text-left text-code">
        {operations.map(({ key, uri, href, fileName, lineStart = 1, linesRead = 0 }, index) => (
          <li key={key ?? `${uri}:${index}`}>
            {linkFile(href, fileName) ?? fileName}:{lineStart}
            {linesRead > 0 && `-${lineStart + linesRead - 1}`}
          </li>
        ))}
      </ul>
    </DetailsCard>
  )
}
