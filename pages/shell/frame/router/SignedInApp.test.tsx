/*
 * Checks that unmounting the signed-in app clears a stored bot thread from the machine. The text
 * is saved and read back first, so that its absence at the end means something.
 */
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { RpcRuntimeProvider, ipc } from "../../../base/rpc/index.ts"
import { readThreadHistory, saveThreadHistory } from "../../../bots/procedures/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { SignedInApp } from "./SignedInApp.tsx"

it("leaves nothing of what bots have said on the machine of whoever signs out", async () => {
  const place = {
    account: "a",
    userId: "ada",
    botId: "oska",
    threadId: "t",
    speaker: "bot"
  } as const
  await saveThreadHistory(place, "Secret")
  expect(await readThreadHistory(place)).toBe("Secret")
  answerService({ "user.session": () => aSession() })
  const signOut = await mount(
    <RpcRuntimeProvider runtime={ipc}>
      <ExampleAccount>
        <SignedInApp />
      </ExampleAccount>
    </RpcRuntimeProvider>
  )
  // Runs the cleanup of the effect in SignedInApp, which starts the forgetting but does not wait
  // for it. The history is therefore polled below and not read once.
  signOut()
  await expect.poll(() => readThreadHistory(place)).toBeUndefined()
})
