/*
 * Takes one connector through its sign-in in order: claimed before it was begun, denied by the
 * service, failed, then confirmed. The steps share the module's state, so each rests on the one
 * before.
 */
import { expect, it } from "vitest"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aConnector, ready } from "../examples/aConnector.ts"
import { confirmConnectorSignIn, noteConnectorSignIn } from "./connectorSignIns.ts"

const success = { outcome: "success", connectorId: "mail" } as const

it("believes a link only of a sign-in that was begun here, and only what the service says too", async () => {
  let isConnected = false
  const asked = answerService({
    "integrations.connectorIntegrationsWithCredentialStatus": () => [
      aConnector({ name: "mail" }, isConnected ? ready : {})
    ]
  })
  expect(await confirmConnectorSignIn(success)).toBe("none")
  expect(asked).toEqual([])

  noteConnectorSignIn("mail")
  // From a website, while the user still types a password.
  expect(await confirmConnectorSignIn(success)).toBe("none")
  // An error counts without asking the service, and a failed sign-in can still succeed later.
  expect(await confirmConnectorSignIn({ ...success, outcome: "error" })).toBe("error")
  isConnected = true
  // Both pass the first check before the service answers; the check after the answer lets only one
  // count.
  const twice = [confirmConnectorSignIn(success), confirmConnectorSignIn(success)]
  expect(await Promise.all(twice)).toEqual(["success", "none"])
})
