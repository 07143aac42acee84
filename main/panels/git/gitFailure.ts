import { GitError } from "#shared/desktop/modules/index.ts"

const MAX_LINE_LENGTH = 500

/** What kept git from an answer, in its own line, and what helps. Its texts are always English here. */
export function gitFailure({ stderr }: { readonly stderr: Buffer }): GitError {
  const message = stderr.toString()
  const said = (/^fatal: .*/m.exec(message) ?? /^.+/m.exec(message))?.[0].slice(0, MAX_LINE_LENGTH)
  const trust = /^\s+(git config --global --add safe\.directory .+)$/m.exec(message)?.[1]
  const isIndexDamaged = /index file (?:corrupt|smaller|open failed)|bad index/.test(message)
  return new GitError({
    code: trust ? "foreign_owner" : isIndexDamaged ? "index_damaged" : "command_failed",
    ...(said && { said }),
    ...(trust && { remedy: trust }),
    // Writes it anew from the last commit. Files stay as they are.
    ...(isIndexDamaged && { remedy: "git read-tree HEAD" })
  })
}
