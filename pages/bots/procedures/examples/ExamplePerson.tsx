/*
 * Wraps its children in an example account and, within that, in bots that answer from the given
 * functions.
 */
import { useState, type ReactNode } from "react"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ExampleBots, type BotAnswers } from "./ExampleBots.tsx"

interface ExamplePersonProps {
  readonly answers: BotAnswers
  readonly children: ReactNode
}

/** Somebody with bots. */
export function ExamplePerson({ answers, children }: ExamplePersonProps) {
  // A state initialiser runs before anything below renders, so the session can be answered from
  // the first request on. An effect would come too late for that.
  useState(() => answerService({ "user.session": () => aSession() }))
  return (
    <ExampleAccount>
      <ExampleBots answers={answers}>{children}</ExampleBots>
    </ExampleAccount>
  )
}
