/*
 * Turns a failure into a message with a retry, followed by the suggested command and git's own
 * words where the error carries them. Both pass through showHiddenCharacters before they are
 * drawn.
 */
import { gitModule, type GitError } from "#shared/desktop/modules/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { LoadFailure, SivoCodeSnippet, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useOskaModule } from "../../dock/index.ts"

export interface GitFailureProps {
  /** A `GitError`, or whatever else kept the changes from coming. */
  readonly error: unknown
  readonly onRetry: () => void
}

/** Why there are no changes to see, in our words and in git's, and what helps. */
export function GitFailure({ error, onRetry }: GitFailureProps) {
  const { t } = useOskaModule(gitModule)
  // Object(null) and Object(undefined) give an empty object, so any thrown value can be taken
  // apart, and missing fields are simply undefined.
  const { code, said, remedy } = Object(error) as Partial<GitError>
  return (
    <div className="flex flex-col gap-3 p-4">
      <LoadFailure text={t((code && MESSAGES[code]) ?? "changes_failed")} onRetry={onRetry} />
      {remedy && (
        <SivoCodeSnippet
          code={showHiddenCharacters(remedy, "line")}
          language="shell"
          size="sm"
          wrapLines
        />
      )}
      {said && (
        <SivoTypographyP size="xs" variant="muted" dir="ltr" className="font-mono wrap-anywhere">
          {showHiddenCharacters(said, "line")}
        </SivoTypographyP>
      )}
    </div>
  )
}

/**
 * Codes that are not listed here, like errors without a code, fall back to "changes_failed".
 */
const MESSAGES: Partial<Record<GitError["code"], string>> = {
  git_not_found: "git_missing",
  workspace_unavailable: "no_folder",
  foreign_owner: "foreign_owner",
  index_damaged: "index_damaged"
}
