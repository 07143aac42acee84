import { useAppSetting } from "../../../service/account/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"

export type LocalSkillsHostState = "unavailable" | "loading" | "error" | "available"

/** Whether something on this machine keeps skills. For pages that have a way to the code service. */
export function useLocalSkillsHost(): LocalSkillsHostState {
  const isEnabled = useAppSetting("oskaCodeLocalEnabled").value
  const { data, isError } = useCodeQuery(({ hosts }) => hosts.list.queryOptions({}), { isEnabled })
  if (!isEnabled) return "unavailable"
  if (data) return data.hosts.some(({ kind }) => kind === "local") ? "available" : "unavailable"
  return isError ? "error" : "loading"
}
