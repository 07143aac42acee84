import { useState } from "react"
import type { HireInput } from "#shared/service/bots/kivets.ts"
import { useDadiVudClient, useDadiVudTRPC } from "../../../../bots/procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { hireKivet } from "./hireKivet.ts"

/** Hires bots for the page. */
export function useHire() {
  const client = useDadiVudClient()
  const { kivets } = useDadiVudTRPC()
  const [isStartingSlowly, setStartingSlowly] = useState(false)
  const hire = async (input: HireInput): ReturnType<typeof hireKivet> => {
    const result = await hireKivet(client, input, setStartingSlowly)
    // Also after a failure: the answer may have been lost, and the bot is there.
    void queryClient.invalidateQueries(kivets.list.pathFilter())
    return result
  }
  return { hire, isStartingSlowly }
}
