/*
 * Decides what stands in the place of a diff. A null result says that the diff is gone, a result
 * with a change is drawn as two texts, and the rest give the reason that ends their message key.
 */
import type { GitDiff } from "#shared/desktop/modules/index.ts"
import { DiffMessage } from "../panel/StatusLines.tsx"
import { DiffTexts, type DiffView } from "./DiffTexts.tsx"

export interface DiffContentProps {
  readonly view: DiffView
  readonly name: string
  readonly path: string
  readonly result: GitDiff | null
}

/** A diff to read, or why there is none. */
export function DiffContent({ view, name, path, result }: DiffContentProps) {
  const { t } = view
  if (!result) return <DiffMessage>{t("diff_gone", { path })}</DiffMessage>
  return "change" in result ? (
    <DiffTexts view={view} name={name} diff={result} />
  ) : (
    <DiffMessage>{t(`diff_unavailable_${result.reason}`, { path })}</DiffMessage>
  )
}
