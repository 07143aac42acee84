import type { Power } from "#desktop-shell"
import { translate } from "../../../base/texts/index.ts"

const CHECK_MS = 15_000

/** The computer stays awake while an agent works on it, if its user wants that. */
export function keepAwakeWhileWorking(
  power: Pick<Power, "keepAwake">,
  isWanted: () => boolean
): () => void {
  let release: (() => void) | undefined
  const check = (): void => {
    const shouldHold = isWanted()
    if (shouldHold && !release) release = power.keepAwake(translate("codeTasks.runningTitle"))
    if (!shouldHold) {
      release?.()
      release = undefined
    }
  }
  const timer = setInterval(check, CHECK_MS).unref()
  return () => {
    clearInterval(timer)
    release?.()
  }
}
