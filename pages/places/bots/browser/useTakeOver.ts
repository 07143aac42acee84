import { useEffect, useEffectEvent, useState } from "react"
import type { BrowserDriver } from "#shared/records/bots/botWorkspace.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { computerErrorCodeOf } from "../../../panels/browser/index.ts"
import { heldDriver, type TakeOverStep } from "./browserScreen.ts"
import { giveBrowserBack, isRefusedForGood, useGiveBack } from "./giveBacks.ts"

/** Before its end a hold is asked for again, as long as its user is at work. In milliseconds. */
const HOLD_AGAIN_MS = 20_000
/** So long somebody may read who neither types nor clicks. */
const AT_WORK_MS = 180_000
/** A key or a click in the frame can be told for five seconds. */
const LOOK_FOR_WORK_MS = 2000

const idle: TakeOverStep = { kind: "idle", givenBack: null }

/** The user takes a bot's browser over, and gives it back. */
export function useTakeOver(botId: string, server: BrowserDriver) {
  const client = useDadiVudClient()
  const [ownStep, setStep] = useState(idle)
  const [refusal, setRefusal] = useState<"take_over_failed" | "busy" | null>(null)
  const givingBack = useGiveBack(botId)
  const step: TakeOverStep = givingBack ? { kind: "giving_back" } : ownStep
  // Its word may come before its answer to the step.
  if (step.kind === "driving" && !step.isConfirmed && server.kind === "you") {
    setStep({ ...step, isConfirmed: true })
  }
  if (step.kind === "idle" && step.givenBack && server.kind !== "you") setStep(idle)

  const takeOver = async (): Promise<void> => {
    setRefusal(null)
    setStep({ kind: "requesting" })
    try {
      const { until, now } = await client.computer.takeOver.mutate({ botId })
      setStep({ kind: "driving", until: Date.now() + until - now, isConfirmed: false })
    } catch (error) {
      setStep(idle)
      setRefusal(computerErrorCodeOf(error) === "busy" ? "busy" : "take_over_failed")
    }
  }
  const giveBack = async (): Promise<void> => {
    setRefusal(null)
    setStep({ kind: "idle", givenBack: { isConfirmed: false } })
    if (!(await giveBrowserBack(client, botId))) setStep(idle)
  }
  const driver = heldDriver(step, server)
  useHoldLonger(botId, driver.kind === "you", () =>
    setStep((before) => (before.kind === "driving" ? idle : before))
  )
  const problem = givingBack === "failed" ? ("give_back_failed" as const) : refusal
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
