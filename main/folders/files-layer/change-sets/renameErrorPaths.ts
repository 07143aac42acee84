import type { IFileSystem } from "just-bash"
import type { RewriteErrorPaths } from "../../disk-access/index.ts"

/** The same files, whose failures name the paths that the assistant knows: commands print them as they are. */
export function renameErrorPaths<Files extends IFileSystem>(
  files: Files,
  rewrite: RewriteErrorPaths
): Files {
  const renamed = (error: unknown): never => {
    if (error instanceof Error) error.message = rewrite(error.message)
    throw error
  }
  const operations = Object.entries(files).map(([name, operation]) => [
    name,
    (...values: unknown[]) => {
      const result: unknown = Reflect.apply(operation, files, values)
      return result instanceof Promise ? result.catch(renamed) : result
    }
  ])
  return Object.fromEntries(operations) as Files
}
