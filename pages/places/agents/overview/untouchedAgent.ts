import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { Agent } from "#shared/service/agent.ts"

const keyOf = (accountId: string): string => `untouched-agent ${accountId}`

/** Each change, also of who may use the agent, dates it anew. */
const toText = ({ id, updatedAt }: Agent): string => `${id} ${updatedAt.getTime()}`

/** Notes an agent that was made empty. Nobody misses it before something stands in it. */
export function rememberUntouchedAgent(accountId: string, agent: Agent): void {
  localStorage.setItem(keyOf(accountId), toText(agent))
}

/** Tells the one that was made last and left as it was. */
export function useIsUntouchedAgent(accountId: string): (agent: Agent) => boolean {
  // What changes it also changes the list of agents.
  const untouched = useSyncExternalStore(hearNothing, () => localStorage.getItem(keyOf(accountId)))
  return (agent) => toText(agent) === untouched
}
