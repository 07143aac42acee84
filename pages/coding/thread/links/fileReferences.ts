import { fileResourceHref, localFilePath } from "#shared/desktop/links/index.ts"
import { getSessionFileUrlResolver } from "../../../parts/links/index.ts"
import type { FileOperationDisplay, HarnessStep } from "../../../talk/steps/index.ts"

/** A path, its ending, and a line: "src/app.ts", "src/app.ts:12", "src/app.ts#L12". */
const FILE_REFERENCE =
  /^(?<path>[^\s:#?*"<>|]*?[^\s:#?*"<>|/.](?:\.(?<extension>[a-z][a-z0-9]{0,9}))?)(?:(?::|#L)(?<line>\d{1,7}))?$/i

/** Where the name of a file in an answer leads; null for code that names none. */
export function inlineCodeFileHref(code: string): string | null {
  const { path, extension, line } = FILE_REFERENCE.exec(code)?.groups ?? {}
  if (!path || !isFilePath(path, extension)) return null
  if (line) return `${path}#L${line}`
  // A bare name may be anything.
  return path.includes("/") ? path : null
}

export function isFilePath(path: string, extension: string | undefined): boolean {
  const segments = path.split("/")
  const [first = ""] = segments
  if (segments.includes("..") || extension?.toLowerCase() === "git") return false
  // Two slashes begin the name of a server.
  if (path.startsWith("/")) return path.length > 1 && !path.startsWith("//")
  if (segments.length === 1 || first === ".") return true
  // The scope of a package, or a website.
  return !first.startsWith("@") && !first.slice(1).includes(".")
}

/** The files of steps lead to themselves. A path is one in the session's folder. */
export const withFileHrefs = (
  steps: readonly HarnessStep[],
  cwd: string | undefined
): readonly HarnessStep[] =>
  steps.map((step) =>
    step.kind === "read_file" || step.kind === "write_file"
      ? Object.assign({}, step, {
          operations: step.operations.map((operation) => withHref(operation, cwd))
        })
      : step
  )

function withHref(
  { href: _earlier, ...operation }: FileOperationDisplay,
  cwd: string | undefined
): FileOperationDisplay {
  const href = fileResourceHref(operation.uri, cwd)
  return href === null ? operation : { ...operation, href }
}

const hosts = new Map([["local", (path: string) => fileResourceHref(path) ?? ""]])

/** Where a picture in an answer lies on this machine; null for one that lies elsewhere. */
export function findPicture(src: string | undefined, cwd: string | null): string | null {
  const resolveFileUrl = getSessionFileUrlResolver({ currentHostKind: "local", cwd }, hosts)
  const url = URL.parse(resolveFileUrl?.(src ?? "") ?? "")
  return url && localFilePath(url)
}
