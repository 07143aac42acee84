/*
 * Shows a posted page for examples and tests, with a sandbox made from a local file and a session
 * that is answered in place.
 */
import { useState } from "react"
import sandbox from "../../../../stand-ins/cloud/app-sandbox/sandbox.html?raw"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { HtmlSandboxProvider } from "../HtmlSandboxProvider.tsx"
import { SandboxedPage, type PostedPageProps } from "../PostedPage.tsx"

/** In the page of the service's sandbox, but without a host of its own. */
export function ExamplePage(page: PostedPageProps) {
  // Runs once, before the account below is rendered, so its session already has an answer. A new
  // URL at each render would load the sandbox anew.
  const [url] = useState(() => {
    answerService({ "user.session": () => aSession() })
    return URL.createObjectURL(new Blob([sandbox], { type: "text/html" }))
  })
  return (
    <ExampleAccount>
      <HtmlSandboxProvider baseUrl={url}>
        <SandboxedPage {...page} />
      </HtmlSandboxProvider>
    </ExampleAccount>
  )
}
