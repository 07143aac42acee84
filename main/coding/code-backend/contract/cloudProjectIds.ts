import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type { LocalCode } from "../local/LocalCode.ts"

/** The cloud's sessions do not wait for a runtime that hangs. */
const LIST_TIMEOUT_MS = 2000

/** Projects of this machine have ids of their own, also those with a project in the cloud behind them. */
export interface ProjectIds {
  readonly toCloud: (projectId: string) => string
  readonly fromCloud: (projectId: string) => string
}

/** While no project of this machine has one in the cloud. */
export const SAME_IDS: ProjectIds = { toCloud: (id) => id, fromCloud: (id) => id }

/** Outlives a backend that has stopped. */
let last = SAME_IDS
let account = 0

/** An id without a counterpart stays as it is. */
export async function cloudProjectIds(
  localCode: Pick<LocalCode, "localProjects"> | null
): Promise<ProjectIds> {
  if (!localCode) return last
  const askedFor = account
  const projects = await withTimeout(LIST_TIMEOUT_MS, localCode.localProjects.list()).catch(
    () => null
  )
  if (!projects || askedFor !== account) return last
  const pairs = projects.flatMap(({ id, cloud }) =>
    cloud?.state === "backed" ? [[id, cloud.projectId] as const] : []
  )
  last = pairs.length === 0 ? SAME_IDS : translate(new Map(pairs))
  return last
}

/** The next account has other projects. */
export function forgetCloudProjectIds(): void {
  last = SAME_IDS
  account++
}

function translate(cloudIds: ReadonlyMap<string, string>): ProjectIds {
  const localIds = new Map(Array.from(cloudIds, ([local, cloud]) => [cloud, local]))
  return {
    toCloud: (id) => cloudIds.get(id) ?? id,
    fromCloud: (id) => localIds.get(id) ?? id
  }
}
