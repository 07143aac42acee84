import type { QueryKey } from "@tanstack/react-query"
import { queryClient } from "../../service/query/index.ts"

/** Going back must not show the page's copy of what is deleted. As long as it is shown it is still needed. */
export function forgetOnceClosed(queryKey: QueryKey): void {
  const cache = queryClient.getQueryCache()
  const copy = cache.find({ queryKey })
  if (!copy) return
  const forget = (): void => {
    if (copy.isActive()) return
    stop()
    cache.remove(copy)
  }
  const stop = cache.subscribe(forget)
  forget()
}
