import { useCallback } from "react"
import type { KivetList } from "#shared/service/bots/kivets.ts"
import type { KivetLook } from "../../../bots/faces/index.ts"
import { useDadiVudTRPC } from "../../../bots/procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"

interface Shown {
  readonly name?: string
  readonly look?: KivetLook
}

/** Changes a bot in all lists at once. Gives the function that takes it back, for when the service refuses. */
export function useShowKivetAs(botId: string): (change: Shown) => () => void {
  const { kivets } = useDadiVudTRPC()
  return useCallback(
    ({ name, look }) => {
      const queryKey = kivets.list.queryKey()
      const set = (changed: (kivet: KivetList["kivets"][number]) => KivetList["kivets"][number]) =>
        queryClient.setQueryData<KivetList>(
          queryKey,
          (list) =>
            list && {
              ...list,
              kivets: list.kivets.map((kivet) => (kivet.botId === botId ? changed(kivet) : kivet))
            }
        )
      const before = queryClient
        .getQueryData<KivetList>(queryKey)
        ?.kivets.find((kivet) => kivet.botId === botId)
      // A list that is on its way has the old one.
      void queryClient.cancelQueries({ queryKey })
      set((kivet) => ({
        ...kivet,
        ...(name !== undefined && { name }),
        ...(look && { avatarLook: look, avatarSeed: 0 })
      }))
      return () => {
        if (before) set(() => before)
      }
    },
    [botId, kivets]
  )
}
