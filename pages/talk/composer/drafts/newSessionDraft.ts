import { addToDraft } from "./addToDraft.ts"
import type { ComposerDrafts } from "./composerDrafts.ts"
import { readDraft } from "./readDraft.ts"

/** Of a project's own page. The home has one draft, whatever project it is for in the end. */
export const getNewSessionDraftName = (projectId: string | null): string =>
  `code new ${projectId ?? "home"}`

/**
 * Puts words where a project's next session is written, and sends nothing. Whoever does it twice finds them there
 * once.
 */
export async function draftNewSession(
  store: ComposerDrafts,
  projectId: string | null,
  words: string
): Promise<void> {
  const name = getNewSessionDraftName(projectId)
  await store.whenLoaded()
  const stored = store.read(name)
  const written = (stored ? readDraft(stored).message : []).map((run) =>
    run.type === "text" ? run.content : ""
  )
  if (written.join("").includes(words.trim())) return
  await addToDraft(store, name, { message: [{ type: "text", content: words }] })
}
