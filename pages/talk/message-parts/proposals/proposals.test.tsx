/*
 * Browser tests of the save button on a plugin proposal: it saves once, explains a refusal and can
 * be used again after it, and is disabled while an answer is being generated. Before each test the
 * service is replaced by one that answers or throws depending on `refusal`, and the chat cache is
 * filled with an answer that holds two proposals. `openProposal` mounts only the first, so a test
 * can press its button and then check the page, the recorded requests and the cache.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { getChatMessagesCache } from "../../chat-data/index.ts"
import { TalkHostContext, type TalkHost } from "../../host/index.ts"
import { MessageContext } from "../../message-model/index.ts"
import { anAnswer } from "../examples/aMessageView.tsx"
import { PluginChangeProposalMessagePart } from "./PluginChangeProposalMessagePart.tsx"

/**
 * Both proposals share one `chunkId` and differ only in `proposalId`. Code that looked for the
 * chunk by `chunkId` alone would mark the two of them, and the first test would fail.
 */
const proposal = (proposalId: string): ChunkOf<"plugin_change_proposal"> => ({
  type: "plugin_change_proposal",
  chunkId: "plugin",
  proposalId,
  pluginName: "letters"
})
const message = anAnswer([proposal("first"), proposal("second")])

let asked: readonly string[]
let refusal: object | null
beforeEach(() => {
  refusal = null
  asked = answerService({
    "plugins.saveProposal"() {
      // Read at each request, not when the service is set up, so a test can refuse the first click
      // and let the second one through.
      if (!refusal) return {}
      const error = { message: "", code: -32_000, data: refusal }
      throw new TRPCClientError("Refused", { result: { error: error as never } })
    }
  })
  getChatMessagesCache().setNewest({ chatId: message.chatId }, { items: [message] })
})

async function openProposal(chat: Partial<TalkHost> = {}) {
  const value = { isGenerating: false, isReadOnly: false, ...chat } as TalkHost
  await mount(
    <TalkHostContext value={value}>
      <MessageContext value={message}>
        <PluginChangeProposalMessagePart part={proposal("first")} isActive={false} />
      </MessageContext>
      <SivoInternalToaster />
    </TalkHostContext>
  )
  return page.getByRole("button", { name: /^Save/ })
}

it("saves a proposal once, and marks it and no other as saved", async () => {
  const save = await openProposal()
  await userEvent.dblClick(save)
  await expect.element(page.getByText("Saved")).toBeVisible()
  expect(asked).toHaveLength(1)
  const [stored] = getChatMessagesCache().getData({ chatId: message.chatId })!.items
  // The cache was filled with both proposals, though only the first is on the page. The second
  // must come out without a state.
  expect(stored?.contentChunks?.map((chunk) => chunk["state" as never])).toEqual([
    "validated",
    undefined
  ])
})

it.each([
  {
    refused: { code: "UNPROCESSABLE_CONTENT", reservedPluginNamespace: "oska" },
    says: /names that begin with “oska”/
  },
  { refused: { code: "UNPROCESSABLE_CONTENT" }, says: /needs this name for itself/ },
  { refused: { code: "INTERNAL_SERVER_ERROR" }, says: /could not be saved. Try again/ }
])("says why it was not saved, and can be saved then: $says", async ({ refused, says }) => {
  refusal = refused
  const save = await openProposal()
  await save.click()
  await expect.element(page.getByText(says)).toBeVisible()
  // Nothing is mounted anew between the clicks, so the second one shows that a refusal leaves the
  // button usable.
  refusal = null
  await save.click()
  await expect.element(page.getByText("Saved")).toBeVisible()
})

it("saves nothing while an answer is on its way", async () => {
  await expect.element(await openProposal({ isGenerating: true })).toBeDisabled()
})
