import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { aQuestion, MessageView } from "../examples/aMessageView.tsx"
import { useLibraryPluginMentions } from "./useLibraryPluginMentions.ts"

/**
 * Prints the names that the hook knows, so that a test can wait for them on the page.
 */
const Names = ({ chunks }: { readonly chunks: readonly ContentChunk[] }) => (
  <p>Knows {[...useLibraryPluginMentions(chunks).keys()].join(", ") || "nothing"}</p>
)

it("asks for the plugins only where a message names one", async () => {
  const asked = answerService({
    "plugins.list": () => ({ plugins: [{ id: "7", name: "letters", status: "ready" }] })
  })
  const tag = { type: "inline_tag", value: "letters", label: "Letters" } as const
  // Neither the word "letters" in plain text nor a tag without pluginName counts as naming a
  // plugin.
  const unmount = await mount(<Names chunks={[{ type: "text", text: "letters" }, tag]} />)
  await expect.element(page.getByText("Knows nothing")).toBeVisible()
  // The list is checked after the first render has settled, so it shows that no request was sent.
  expect(asked).toEqual([])
  unmount()
  await mount(<Names chunks={[{ ...tag, pluginName: "letters" }]} />)
  await expect.element(page.getByText("Knows letters")).toBeVisible()
  expect(asked).toEqual(["plugins.list"])
})

it("leads from a plugin that a message names to the plugin's page", async () => {
  answerService({
    "plugins.list": () => ({ plugins: [{ id: "7", name: "letters", status: "ready" }] })
  })
  const contentChunks: ContentChunk[] = [
    { type: "text", text: "Ask " },
    {
      type: "inline_tag",
      subType: "plugin",
      value: "letters",
      label: "Letters",
      pluginName: "letters"
    }
  ]
  await mount(
    <ExampleNavigation>
      <MessageView message={aQuestion({ contentChunks })} />
    </ExampleNavigation>
  )
  // The plugin's id 7 from the list forms the address, not the name in the tag.
  const link = page.getByRole("link", { name: /Letters/ })
  await expect.element(link).toHaveAttribute("href", "/plugins/7")
})
