/*
 * Shows what a request would do in the form that suits it: a file change as a diff-like view, a
 * paste as the text now copied, anything else as its exact text. The raw detail of the effect is
 * untyped, so it is parsed here before use, and the title of the card takes its file name from the
 * same parsing. Text from the agent passes through showHiddenCharacters on its way to the page.
 * The end mark is placed after the last of the exact content, whichever form is chosen.
 */
import { useMemo, type ReactNode } from "react"
import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type { PermissionRequest } from "#shared/service/code/callbacks.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { readDesktopCall } from "../../parts/desktop-calls/index.ts"
import {
  FileChangeDetails,
  toFileOperationDisplay,
  type FileOperation
} from "../../talk/steps/index.ts"
import { CopiedText } from "./CopiedText.tsx"

type Effect = PermissionRequest["effect"]

interface PermissionDetailsProps {
  readonly request: PermissionRequest
  /** Stands behind the last word of what would be allowed. */
  readonly endMark?: ReactNode
}

/** What an agent wants to do, word by word, and why. */
export function PermissionDetails({
  request: { effect, reason, mayHaveRun },
  endMark
}: PermissionDetailsProps) {
  const t = useTranslations("Code.session.request")
  const { summary, content } = effect.display
  const change = useMemo(() => readFileChange(effect), [effect])
  const call = useMemo(() => readDesktopCall(effect), [effect])
  // A desktop call is shown by its own exact text, with no fallback if that is missing. For other
  // effects the command comes first and the display content second.
  const exact = call ? call.exact : (readCommand(effect) ?? content)
  // The mark sits inside the scrolling box, behind the text, so it comes into view only when the
  // box is scrolled to its end.
  const showExact = (text: string) => (
    <pre
      dir="ltr"
      className="max-h-52 overflow-y-auto font-mono text-code wrap-anywhere whitespace-pre-wrap"
    >
      {showHiddenCharacters(text)}
      {endMark}
    </pre>
  )
  return (
    <>
      {mayHaveRun && <p className="text-warning">{t("may_have_run")}</p>}
      {change ? (
        <FileChangeDetails
          isInCard
          operations={[toFileOperationDisplay(change)]}
          endMark={endMark}
        />
      ) : call?.kind === "paste" ? (
        <CopiedText endMark={endMark}>{showExact}</CopiedText>
      ) : exact ? (
        showExact(exact)
      ) : (
        endMark
      )}
      {!change && isKnownKind(effect.kind) && exact !== summary && (
        <p dir="auto" className="wrap-anywhere text-muted">
          {showHiddenCharacters(summary)}
        </p>
      )}
      {reason && (
        <p dir="auto" className="wrap-anywhere text-muted">
          {showHiddenCharacters(reason)}
        </p>
      )}
    </>
  )
}

const knownKinds = {
  shell: true,
  file_read: true,
  file_write: true,
  file_edit: true,
  web_fetch: true,
  subagent: true
} as const
/**
 * Looks at own keys alone: with the in operator a kind named "toString" would pass as known.
 */
export const isKnownKind = (kind: string): kind is keyof typeof knownKinds =>
  Object.hasOwn(knownKinds, kind)

const FileChangeSchema = z.object({
  filePath: z.string(),
  changes: z.array(z.object({ oldString: z.string(), newString: z.string() })).optional(),
  content: z.string().optional()
})

/** What would become of a file, as people are shown it. */
function readFileChange({ kind, detail }: Effect): FileOperation | undefined {
  const change = FileChangeSchema.safeParse(detail).data
  // The kind is checked too, because a file_read with a filePath also fits the schema, where the
  // other fields are optional.
  if (!change || (kind !== "file_edit" && kind !== "file_write")) return undefined
  const { filePath, content, changes = [] } = change
  const uri = showHiddenCharacters(filePath, "line")
  // Full content wins over single changes. Comparing with undefined lets an empty string count, as
  // the creation of an empty file.
  if (content !== undefined) return { type: "create", uri, content: showHiddenCharacters(content) }
  const blocks = changes.map(({ oldString, newString }) => ({
    search: showHiddenCharacters(oldString),
    replace: showHiddenCharacters(newString)
  }))
  // The request carries the replaced pieces and not the whole file, so there is no earlier content
  // to give.
  return { type: "replace", uri, blocks, fileContentBefore: "" }
}

/** The name of the file that would change. */
export const getChangedFileName = (effect: Effect): string =>
  readFileChange(effect)?.uri.split(/[\\/]/).at(-1) ?? ""

/** What would be run, read or written. */
function readCommand({ detail }: Effect): string | undefined {
  if (!isRecord(detail)) return undefined
  // The first field that is neither null nor missing is taken, and its type is checked afterwards.
  // With a command "ls" and a filePath "a" the result is "ls".
  const exact = detail["command"] ?? detail["filePath"] ?? detail["url"] ?? detail["task"]
  return typeof exact === "string" ? exact : undefined
}
