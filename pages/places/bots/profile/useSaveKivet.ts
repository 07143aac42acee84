/*
 * Saves a bot's name, look or both, and shows the change in the cached list before the service
 * answers. The old entry is read first, then fetches of the list are cancelled, and only then is
 * the cache changed and the mutation sent. A refusal puts back just the fields that were changed
 * and has the list fetched again. The promise resolves in both cases, so a caller must look at the
 * result's kind.
 */
import { useCallback } from "react"
import type { KivetList } from "#shared/service/bots/kivets.ts"
import { useDadiVudClient, useDadiVudTRPC } from "../../../bots/procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { saveFailureOf, type SaveFailure } from "./names.ts"
import { withAvatarLook, withKivet, type LookChange } from "./shownKivets.ts"
import { useTellSaveFailure } from "./useTellSaveFailure.ts"

export interface KivetChange {
  readonly name?: string
  readonly look?: LookChange
}

export type SaveResult =
  | { readonly kind: "saved" }
  | { readonly kind: "failed"; readonly failure: SaveFailure }

/** Changes the name and look of the page's bot. It shows in all lists at once, until the service refuses. */
export function useSaveKivet(): (change: KivetChange) => Promise<SaveResult> {
  const { botId, state } = useBotPageHost()
  const tellFailure = useTellSaveFailure()
  const client = useDadiVudClient()
  const { kivets } = useDadiVudTRPC()
  const { botName } = state
  return useCallback(
    async ({ name, look }) => {
      const queryKey = kivets.list.queryKey()
      const show = (changed: (list: KivetList | undefined) => KivetList | undefined): void =>
        void queryClient.setQueryData<KivetList>(queryKey, changed)
      const before = queryClient
        .getQueryData<KivetList>(queryKey)
        ?.kivets.find((kivet) => kivet.botId === botId)
      // A list that is on its way has the old one.
      void queryClient.cancelQueries({ queryKey })
      // False where no name is given; spreading false adds no field, so the name is then left out
      // of the request.
      const named = name !== undefined && { name }
      if (named) show((list) => withKivet(list, botId, (kivet) => ({ ...kivet, ...named })))
      if (look !== undefined) show((list) => withAvatarLook(list, botId, look))
      try {
        // The default look is sent as null, which differs from leaving the look out.
        await client.kivets.update.mutate({
          botId,
          ...named,
          ...(look !== undefined && { look: look === "default" ? null : { ...look } })
        })
        return { kind: "saved" }
      } catch (error) {
        // Nothing else goes back to what it was.
        const given = before && {
          ...(named && { name: before.name }),
          ...(look !== undefined && {
            avatarLook: before.avatarLook,
            avatarSeed: before.avatarSeed
          })
        }
        // If the bot wasn't in the cached list before, given is undefined and this changes
        // nothing.
        show((list) => withKivet(list, botId, (kivet) => ({ ...kivet, ...given })))
        // Only its answer may be lost: the service knows.
        void queryClient.invalidateQueries({ queryKey })
        tellFailure()
        // Judged by the name that was sent, or by the current one when only the look was changed.
        return { kind: "failed", failure: saveFailureOf(error, name ?? botName) }
      }
    },
    [botId, botName, client, kivets, tellFailure]
  )
}
