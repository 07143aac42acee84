import { useEffect, useEffectEvent, useState } from "react"
import {
  computeBackoffDelay,
  getErrorHttpStatus,
  getRetryAfterMs
} from "#shared/helpers/retry/index.ts"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { computerErrorCodeOf, isComputerRefusal } from "../../../panels/browser/index.ts"
import { heldDriver, type TakeOverStep } from "./browserScreen.ts"

/** Before its end a hold is asked for again, as long as its user is at work. In milliseconds. */
const HOLD_AGAIN_MS = 20_000
/** So long somebody may read who neither types nor clicks. */
const AT_WORK_MS = 180_000
/** A key or a click in the frame can be told for five seconds. */
const LOOK_FOR_WORK_MS = 2000

interface FailedGiveBacks {
  readonly count: number
  /** As the service has asked. */
  readonly waitMs: number
}

/** A service that is asked too often says no, too, and means only now. */
const isRefusedForGood = (error: unknown): boolean =>
  isComputerRefusal(error) && getErrorHttpStatus(error) !== 429

const idle: TakeOverStep = { kind: "idle", givenBack: null }

/** The user takes a bot's browser over, and gives it back. A give-back that fails is sent again: the bot waits for it. */
export function useTakeOver(botId: string, server: BrowserDriver) {
  const { computer } = useDadiVudClient()
  const [step, setStep] = useState(idle)
  const [problem, setProblem] = useState<"take_over_failed" | "busy" | "give_back_failed" | null>(
    null
  )
  const [failed, setFailed] = useState<FailedGiveBacks | null>(null)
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
      setFailed(null)
    } catch (error) {
      // Refused for good: nobody holds it any more.
      if (isRefusedForGood(error)) {
        setStep(idle)
        setProblem(null)
        setFailed(null)
        return
      }
      setProblem("give_back_failed")
      const waitMs = getRetryAfterMs(error) ?? 0
      setFailed((before) => ({ count: (before?.count ?? 0) + 1, waitMs }))
    }
  }
  const tryAgain = useEffectEvent(() => void giveBack())
  useEffect(() => {
    if (!failed) return undefined
    const delay = computeBackoffDelay(failed.count, { baseMs: 2000, jitter: "equal" })
    const timer = setTimeout(tryAgain, Math.max(delay, failed.waitMs))
    return () => clearTimeout(timer)
  }, [failed])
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
    const note = (): void => void (workedAt = Date.now())
    // Of the frame we hear no events, and its focus stays when its user has gone.
    const lookForWork = (): void => {
      if (navigator.userActivation.isActive) note()
    }
    const hold = async (): Promise<void> => {
      if (Date.now() - workedAt >= AT_WORK_MS) return
      try {
        await computer.takeOver.mutate({ botId, isHeld: true })
      } catch (error) {
        if (isRefusedForGood(error)) end()
      }
    }
    addEventListener("pointermove", note, { passive: true })
    const timers = [
      setInterval(lookForWork, LOOK_FOR_WORK_MS),
      setInterval(() => void hold(), HOLD_AGAIN_MS)
    ]
    return () => {
      removeEventListener("pointermove", note)
      timers.forEach(clearInterval)
    }
  }, [botId, computer, isDriving])
}
