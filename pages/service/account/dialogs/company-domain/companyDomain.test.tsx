/*
 * Runs the company-domain dialog in a browser, from the sign-in page down to the commands that
 * reach the main process. `openDialog` feeds one scripted answer to each command and returns the
 * growing list of what was asked. The tests therefore depend on the order of the answers, and
 * compare both the text on screen and that list.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { ServerCheck, ServerUseOutcome } from "#shared/desktop/server/rpc.ts"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { signedOut, SignInExample } from "../../sign-in/gallery/SignInExample.tsx"

const host = "oska.halden.example"
const ready: ServerCheck = { status: "ready", wendleURL: `https://${host}/`, host }

const dialog = page.getByRole("dialog")
const address = page.getByLabelText("Address")
const restart = page.getByRole("button", { name: "Restart and go there" })

/** The dialog with a main process that gives these answers, one after the other. */
async function openDialog(...answers: readonly (Promise<ServerCheck | ServerUseOutcome> | null)[]) {
  const left = [...answers]
  const asked: unknown[] = []
  const onCommand = async (command: unknown) => {
    asked.push(command)
    // The command is noted before its answer is awaited, so failed ones are in the list too. A
    // null answer throws, and so does a command for which no answer is left.
    const value = await left.shift()
    if (!value) throw new Error("The port is closed")
    return { ok: true, value }
  }
  await mount(<SignInExample snapshot={{ ...signedOut, method: "oidc" }} onCommand={onCommand} />)
  await userEvent.click(page.getByRole("button", { name: "Use your company’s own address" }))
  return asked
}

const submit = async (input: string) => {
  await userEvent.fill(address, input)
  await userEvent.keyboard("{Enter}")
}

it("keeps what was typed and says why a server is refused, until one is found", async () => {
  const asked = await openDialog(
    Promise.resolve({ status: "not_configured", host }),
    null,
    Promise.resolve(ready),
    Promise.resolve({ status: "unreachable", host }),
    Promise.resolve(ready),
    null,
    Promise.resolve({ status: "quit_pending" })
  )
  await submit(" Halden ")
  await expect.element(dialog).toMatchTextContent("does not let people")
  await expect.element(address).toHaveValue(" Halden ")
  // The focus is still in the address, so Enter sends the same text again. This time the answer is
  // null, which shows as the general error.
  await userEvent.keyboard("{Enter}")
  await expect.element(dialog).toMatchTextContent("That did not work")
  await userEvent.keyboard("{Enter}")
  await userEvent.click(restart)
  // The refusal came from the switch and not from a check, so the form returns with the host that
  // was found instead of " Halden ".
  await expect.element(dialog).toMatchTextContent("does not answer")
  await expect.element(address).toHaveValue(host)
  await userEvent.click(page.getByRole("button", { name: "Continue" }))
  await userEvent.click(restart)
  // The first press met the null answer and put the confirmation back to "idle", which is why the
  // same button can be pressed again.
  await userEvent.click(restart)
  await expect.element(dialog).toMatchTextContent("Oska is restarting")
  const typed = { input: " Halden " }
  const found = { wendleURL: `https://${host}/` }
  // Three checks of the untrimmed text, one refused switch, one check of the host, then a failed
  // and an accepted switch: seven commands for seven answers.
  expect(asked).toEqual([typed, typed, typed, found, { input: host }, found, found])
})

it("closes without a word when an administrator has chosen meanwhile", async () => {
  await openDialog(Promise.resolve(ready), Promise.resolve({ status: "managed" }))
  await submit(host)
  await userEvent.click(restart)
  await expect.element(dialog).not.toBeInTheDocument()
})

it("does not come back when the answer arrives after it was closed", async () => {
  const late = Promise.withResolvers<ServerCheck>()
  await openDialog(late.promise)
  await submit(host)
  await userEvent.keyboard("{Escape}")
  await expect.element(dialog).not.toBeInTheDocument()
  late.resolve(ready)
  await late.promise
  // A frame gives React time to draw what the late answer might have caused. Without it the last
  // line could pass too early.
  await new Promise(requestAnimationFrame)
  await expect.element(dialog).not.toBeInTheDocument()
})
