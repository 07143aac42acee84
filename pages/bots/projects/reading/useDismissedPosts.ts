import { useMemo, useSyncExternalStore } from "react"
import { z } from "zod"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { kept } from "../../../service/kept/index.ts"

/** Private posts that their reader has put away. By id. */
const dismissedPosts = kept("dismissed posts", z.object({ at: z.number() }), { limit: 500 })

export function useDismissedPosts() {
  const { session: account } = useAuthenticatedSession()
  const entries = dismissedPosts(account)
  // Another text with each change, and the same one without.
  const ids = useSyncExternalStore(entries.subscribe, () =>
    entries
      .find()
      .map(([id]) => id)
      .join(" ")
  )
  return useMemo(
    () => ({
      dismissed: new Set(ids.split(" ")) as ReadonlySet<string>,
      dismiss: (id: string) => entries.write(id, { at: Date.now() })
    }),
    [ids, entries]
  )
}
