import { z } from "zod"
import { NewSessionSchema } from "#shared/service/code/sessions.ts"
import {
  readStoredJson,
  removeStoredItem,
  writeStoredJson
} from "../../../coding/projects/index.ts"
import { editorContentSchema, type ChatInputRecord } from "../../../talk/composer/index.ts"

/** They stay with the page: a text can't hold them. */
const LIVE_ONLY_FIELDS = ["files", "annotations"] as const
type LiveFields = Partial<Pick<ChatInputRecord, (typeof LIVE_ONLY_FIELDS)[number]>>

const StoredDraftSchema = z.object({
  message: editorContentSchema,
  connectors: z.array(z.object({ id: z.string(), name: z.string() }))
})

const SessionHandoffSchema = z.object({
  /** Who has asked for it. */
  source: z.string(),
  draft: StoredDraftSchema,
  /** What was sent last, until the session is there. Null before that. */
  submittedDraft: StoredDraftSchema.nullable(),
  toolsets: NewSessionSchema.shape.toolsets
})

/** What a composer holds that something else has begun. */
export type HandoffDraft = z.infer<typeof StoredDraftSchema> & LiveFields

/** A request from elsewhere, on its way to become a session. */
export interface SessionHandoff extends z.infer<typeof SessionHandoffSchema> {
  readonly draft: HandoffDraft
  readonly submittedDraft: HandoffDraft | null
}

export type HandoffStorage = Pick<Storage, "getItem" | "setItem" | "removeItem">

const keyOf = (id: string): string => `code-handoff ${id}`

export const readSessionHandoff = (
  storage: HandoffStorage,
  id: string
): SessionHandoff | undefined => readStoredJson(storage, keyOf(id), SessionHandoffSchema)

/** False when it was not written. */
export const writeSessionHandoff = (
  storage: HandoffStorage,
  id: string,
  { draft, submittedDraft, ...others }: SessionHandoff
): boolean =>
  writeStoredJson(storage, keyOf(id), {
    ...others,
    draft: withoutLiveFields(draft),
    submittedDraft: submittedDraft && withoutLiveFields(submittedDraft)
  })

export const removeSessionHandoff = (storage: HandoffStorage, id: string): boolean =>
  removeStoredItem(storage, keyOf(id))

export const withoutLiveFields = ({
  files: _files,
  annotations: _annotations,
  ...draft
}: HandoffDraft): HandoffDraft => draft

/** A draft from the storage, with what only the page has of it. */
export function withLiveFields(
  draft: HandoffDraft,
  live: HandoffDraft | null | undefined
): HandoffDraft {
  const fields = LIVE_ONLY_FIELDS.flatMap((name) => (live?.[name] ? [[name, live[name]]] : []))
  return { ...draft, ...(Object.fromEntries(fields) as LiveFields) }
}
