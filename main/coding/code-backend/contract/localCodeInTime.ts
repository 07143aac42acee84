import type { FoldersMissing } from "#shared/service/code/projects.ts"
import { waitAtMost } from "../../../base/waits/index.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import type { CodeRequestContext, LocalCodeProvider } from "./CodeRequestContext.ts"

const START_WAIT_MS = 2000

/** Somebody has waited for their runtime already, and it still starts. */
const slow = new WeakSet<LocalCodeProvider>()

/**
 * What the cloud can answer alone does not wait for a runtime that is slow to start: pages read it anew
 * when it is there.
 */
export async function localCodeInTime({
  localCodeProvider
}: Pick<CodeRequestContext, "localCodeProvider">): Promise<LocalCode | null> {
  const starting = localCodeProvider
    .getOrStart()
    .catch(() => null)
    .finally(() => slow.delete(localCodeProvider))
  if (await waitAtMost(slow.has(localCodeProvider) ? 0 : START_WAIT_MS, starting)) return starting
  slow.add(localCodeProvider)
  return null
}

/** Why an answer lacks what is on this machine. Undefined where nothing can be. */
export async function whyLocalIsMissing({
  localCodeProvider
}: Pick<CodeRequestContext, "localCodeProvider">): Promise<FoldersMissing | undefined> {
  if (slow.has(localCodeProvider)) return "coming"
  return (await localCodeProvider.canOfferLocalHost()) ? "away" : undefined
}
