/*
 * Lists the places that were read, one row for each operation, as a file name with its first line
 * and, if a count is known, its last.
 */
import type { ReactNode } from "react"
import type { FileOperationDisplay } from "../HarnessStep.ts"
import { withKeys } from "../withKeys.ts"
import { DetailsCard } from "./DetailsCard.tsx"

/**
 * An operation's own `key` goes before the one made from its `uri`.
 */
type FileRead = Pick<
  FileOperationDisplay,
  "key" | "uri" | "href" | "fileName" | "lineStart" | "linesRead"
>

/** Which lines of which files were read. `linkFile` may make a link of a file's name. */
export function renderFileReadDetails(
  operations: readonly FileRead[],
  linkFile: (href: string | undefined, fileName: string) => ReactNode
): ReactNode {
  if (operations.length === 0) return undefined
  return (
    <DetailsCard>
      <ul dir="ltr" className="text-left font-mono text-code">
        {withKeys(operations, ({ uri }) => uri).map(
          ([placeKey, { key = placeKey, href, fileName, lineStart = 1, linesRead = 0 }]) => (
            <li key={key}>
              {linkFile(href, fileName) ?? fileName}:{lineStart}
              {linesRead > 0 && `-${lineStart + linesRead - 1}`}
            </li>
          )
        )}
      </ul>
    </DetailsCard>
  )
}
