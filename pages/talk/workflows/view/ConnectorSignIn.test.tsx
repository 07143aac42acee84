/*
 * Mounts the sign-in card of a failed connector step in a browser, with example answers in place
 * of the service, and follows it from the button to the dialog to a connected connector.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { queryClient } from "../../../service/query/index.ts"
import { WorkflowRunContext, type WorkflowRunActions } from "../run/WorkflowRunContext.ts"
import { ConnectorSignIn } from "./ConnectorSignIn.tsx"

const connector = { name: "Bookkeeping" }
/**
 * The id here equals the connector's name in the example list, which the card's lookup accepts as
 * well as an id.
 */
const part = { type: "connector_auth", connectorId: "books", connector, status: "failed" } as const

it("leads to the sign-in that a run needs, until the connector is connected", async () => {
  // The answer below reads this variable at each request, so a later assignment changes what the
  // service tells.
  let info = {}
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "integrations.listForChat": () => ({ items: [aConnector({ name: "books" }, info)] })
  })
  // The card reads nothing but isReadOnly from the run, so the cast leaves the actions out.
  await mount(
    <ExampleAccount>
      <WorkflowRunContext value={{ isReadOnly: false } as WorkflowRunActions}>
        <ConnectorSignIn part={part} />
      </WorkflowRunContext>
    </ExampleAccount>
  )
  const signIn = page.getByRole("button", { name: "Sign in" })
  await signIn.click()
  await expect.element(page.getByRole("dialog", { name: "Connect Books" })).toBeVisible()
  info = ready
  // The new answer is seen only once the queries are fetched again.
  await queryClient.invalidateQueries()
  await expect.element(signIn).not.toBeInTheDocument()
  // The title follows the step's status, not the connector, so it still tells of the failure after
  // the button has gone.
  await expect.element(page.getByText("Couldn’t sign in to Bookkeeping")).toBeVisible()
})
