import { useState, type ReactNode } from "react"
import { answerForExamples } from "../../../service/account/examples/answerForExamples.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"

/** As wide as a page of the app, for somebody who is signed in. */
export function ExamplePage({ children }: { readonly children: ReactNode }) {
  useState(answerForExamples)
  return (
    <ExampleAccount>
      <div className="@container/page w-full">{children}</div>
    </ExampleAccount>
  )
}
