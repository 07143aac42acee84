import { GitError } from "#shared/desktop/modules/index.ts"

/** Where the NUL stands with which git ends a field: names can hold everything else. */
export function findFieldEnd(output: Buffer, start: number): number {
  const end = output.indexOf(0, start)
  if (end === -1) throw new GitError({ code: "invalid_output" })
  return end
}
