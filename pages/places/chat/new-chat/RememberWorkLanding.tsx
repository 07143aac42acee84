/*
 * Carries the choices beside the text of a work chat's composer over to the next visit, through
 * localStorage. On mounting, the stored state goes into the composer; from then on each change to
 * one of the kept fields writes all of them. Once the chat has messages they are written again
 * with isCreatingChat set, after which a new chat starts without the libraries chosen before.
 */
import { useEffect, useEffectEvent } from "react"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import {
  getRestoredWorkComposerDefaults,
  getRestoredWorkComposerDefaultValues,
  useChatComposer,
  workLandingComposerStateSchema,
  type WorkLandingComposerState
} from "../../../talk/composer/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"

/** Text, files and comments are a draft. Connectors and the model have places of their own. */
const keptFields = [
  "agent",
  "libraries",
  "mode",
  "project",
  "workflow"
] as const satisfies readonly (keyof WorkLandingComposerState)[]

/** In the composer of a new work chat: what was chosen beside the text is there again until it is sent. */
export function RememberWorkLanding() {
  const { organization, user, workspace } = useAuthenticatedSession().session
  // Organization, workspace and user are all part of the key, so accounts that share a browser do
  // not get each other's choices.
  const storageKey = `work-landing ${organization.id} ${workspace.id} ${user.id}`
  const composer = useChatComposer()
  const isCreatingChat = useChat().messages.length > 0

  const restore = useEffectEvent(() =>
    composer.setValues(
      getRestoredWorkComposerDefaultValues(
        getRestoredWorkComposerDefaults({
          isCreatingChat,
          isWorkLanding: true,
          state: readStored(storageKey)
        })
      )
    )
  )
  const keep = useEffectEvent(() => {
    const chosen = keptFields.map((name) => [name, composer.form.getValues(name)])
    const state = workLandingComposerStateSchema.safeParse(Object.fromEntries(chosen)).data
    const kept = getRestoredWorkComposerDefaults({ isCreatingChat, isWorkLanding: true, state })
    localStorage.setItem(storageKey, JSON.stringify(kept))
  })
  useEffect(() => {
    restore()
    return composer.form.subscribe({
      formState: { values: true },
      callback: ({ name }) => {
        // Typing in the message changes a field that is not kept, so it writes nothing.
        if (keptFields.some((kept) => kept === name)) keep()
      }
    })
  }, [composer])
  useEffect(() => {
    if (isCreatingChat) keep()
  }, [isCreatingChat])
  return null
}

function readStored(storageKey: string): WorkLandingComposerState | undefined {
  try {
    // No entry reads as an empty object. Broken JSON and a state that the schema rejects both end
    // as undefined.
    const stored: unknown = JSON.parse(localStorage.getItem(storageKey) ?? "{}")
    return workLandingComposerStateSchema.safeParse(stored).data
  } catch {
    return undefined
  }
}
