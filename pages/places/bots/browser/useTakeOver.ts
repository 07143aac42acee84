import { useEffect, useEffectEvent, useState } from "react"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { computerErrorCodeOf, isComputerRefusal } from "../../../panels/browser/index.ts"
import { heldDriver, type TakeOverStep } from "./browserScreen.ts"

/** Before its end a hold is asked for again, as long as its user is at work. In milliseconds. */
const HOLD_AGAIN_MS = 20_000
const AT_WORK_MS = 45_000

const idle: TakeOverStep = { kind: "idle", givenBack: null }

/** The user takes a bot's browser over, and gives it back. A give-back that fails is sent again: the bot waits for it. */
export function useTakeOver(botId: string, server: BrowserDriver) {
  const { computer } = useDadiVudClient()
  const [step, setStep] = useState(idle)
  const [problem, setProblem] = useState<"take_over_failed" | "busy" | "give_back_failed" | null>(
    null
  )
  const [failedGiveBacks, setFailedGiveBacks] = useState(0)
  // Its word may come before its answer to the step.
  if (step.kind === "driving" && !step.isConfirmed && server.kind === "you") {
    setStep({ ...step, isConfirmed: true })
  }
  if (step.kind === "idle" && step.givenBack && server.kind !== "you") setStep(idle)

  const takeOver = async (): Promise<void> => {
    setProblem(null)
    setStep({ kind: "requesting" })
    try {
      const { until, now } = await computer.takeOver.mutate({ botId })
      setStep({ kind: "driving", until: Date.now() + until - now, isConfirmed: false })
    } catch (error) {
      setStep(idle)
      setProblem(computerErrorCodeOf(error) === "busy" ? "busy" : "take_over_failed")
    }
  }
  const giveBack = async (): Promise<void> => {
    setStep({ kind: "giving_back" })
    try {
      await computer.giveBack.mutate({ botId })
      setStep({ kind: "idle", givenBack: { isConfirmed: false } })
      setProblem(null)
      setFailedGiveBacks(0)
    } catch (error) {
      // Refused for good: nobody holds it any more.
      if (isComputerRefusal(error)) {
        setStep(idle)
        setFailedGiveBacks(0)
        return
      }
      setProblem("give_back_failed")
      setFailedGiveBacks((count) => count + 1)
    }
  }
  const tryAgain = useEffectEvent(() => void giveBack())
  useEffect(() => {
    if (failedGiveBacks === 0) return undefined
    const delay = computeBackoffDelay(failedGiveBacks, { baseMs: 2000, jitter: "equal" })
    const timer = setTimeout(tryAgain, delay)
    return () => clearTimeout(timer)
  }, [failedGiveBacks])
  const driver = heldDriver(step, server)
  useHoldLonger(botId, driver.kind === "you", () =>
    setStep((before) => (before.kind === "driving" ? idle : before))
  )
  return { driver, step, problem, takeOver, giveBack }
}

/** The hold ends by itself when its user has gone. One that has ended elsewhere is not taken up again. */
function useHoldLonger(botId: string, isDriving: boolean, onEnded: () => void): void {
  const { computer } = useDadiVudClient()
  const end = useEffectEvent(onEnded)
  useEffect(() => {
    if (!isDriving) return undefined
    let workedAt = Date.now()
    // Work in the frame shows as the frame that has the focus.
    const note = (): void => void (workedAt = Date.now())
    const hold = async (): Promise<void> => {
      if (document.hasFocus() && document.activeElement?.tagName === "IFRAME") note()
      if (Date.now() - workedAt >= AT_WORK_MS) return
      try {
        await computer.takeOver.mutate({ botId, isHeld: true })
      } catch (error) {
        if (isComputerRefusal(error)) end()
      }
    }
    addEventListener("pointermove", note, { passive: true })
    const timer = setInterval(() => void hold(), HOLD_AGAIN_MS)
    return () => {
      removeEventListener("pointermove", note)
      clearInterval(timer)
    }
  }, [botId, computer, isDriving])
}
