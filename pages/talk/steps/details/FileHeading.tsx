import { decodeUriText } from "#shared/helpers/values/decodeUriText.ts"
import { getFileDiffBasePath } from "../diffs/getFileDiffBasePath.ts"
import type { FileOperationDisplay } from "../HarnessStep.ts"

export interface FileHeadingProps {
  readonly operation: FileOperationDisplay
  /** All files that were changed together. */
  readonly among: readonly FileOperationDisplay[]
}

/** Names one of several files, with the folders that tell it from the others. */
export function FileHeading({ operation: { uri, fileName }, among }: FileHeadingProps) {
  const base = getFileDiffBasePath(among.map(({ uri }) => uri))
  const folders = uri.slice(base.length).split("/").slice(0, -1)
  return (
    <h5 dir="ltr" className="px-hang py-1 font-mono text-code font-normal text-subtle">
      {base && folders.length > 0 && `${decodeUriText(folders.join("/"))}/`}
      {fileName}
    </h5>
  )
}
