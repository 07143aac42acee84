/*
 * Runs the composer of a new work chat in a browser, with the service answered by examples, and
 * checks what fills it: the address, earlier choices and suggestions. Each test opens the page
 * through one helper, which hands back the composer's handle, the current address and ways to
 * navigate and unmount. The address lives in a store of its own, so going somewhere does not move
 * the test page.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore
} from "../../../service/navigation/index.ts"
import { ChatInput, ChatInputProvider, useChatInput } from "../../../talk/composer/index.ts"
import type { ChatInputHandle } from "../../../talk/composer/index.ts"
import { ChatProvider, type ChatContextValue } from "../../../talk/conversation/index.ts"
import { anAgent } from "../../agents/examples/anAgent.ts"
import { NewChatSuggestions } from "./NewChatSuggestions.tsx"
import { RememberWorkLanding } from "./RememberWorkLanding.tsx"
import { StartByLink } from "./StartByLink.tsx"

// The choices for a work chat are stored there and would otherwise leak from one test into the
// next.
beforeEach(() => localStorage.clear())

/** The composer of a new chat at this address. */
async function open(
  queryString = "",
  messages: readonly object[] = [],
  suggestions: readonly string[] = []
) {
  // Suggestions have their title as content and no skill, so taking one puts in exactly the words
  // on its button.
  answerService({
    "chat.promptSuggestions": () => suggestions.map((title) => ({ title, content: title })),
    "user.session": () => aSession(),
    "skills.list": () => ({
      data: [{ skillId: "s", title: "Minutes", description: "", source: "user", isEnabled: true }]
    }),
    "plugins.list": () => ({ plugins: [] }),
    "agent.list": () => [anAgent({ id: "skipper" })]
  })
  const store = createAppNavigationLocationStore({ pathname: "/work", queryString })
  const replace = (href: string) => {
    // The store holds the query without its question mark, which is what the slice cuts off.
    const { pathname, search } = new URL(href, location.origin)
    store.setState({ pathname, queryString: search.slice(1) })
  }
  const movement = { push: replace, replace, prefetch: () => {} }
  let composer: ChatInputHandle | null = null
  function Composer() {
    const input = useChatInput()
    return (
      <ChatInput
        ref={(handle) => {
          // The handle goes to two places: the shared ref, through which the suggestions reach the
          // composer, and the variable that the test gets.
          input.current = handle
          composer = handle
        }}
        onSubmit={() => true}
      >
        <RememberWorkLanding />
        <StartByLink pagePath="/work" />
      </ChatInput>
    )
  }
  const close = await mount(
    <ExampleAccount>
      <AppNavigationProvider store={store} actions={{ ...movement, ...createAppLinks(movement) }}>
        <ChatProvider
          value={
            {
              chatId: null,
              messages,
              productType: PRODUCT_TYPES.WORK
            } as unknown as ChatContextValue
          }
        >
          <ChatInputProvider>
            <Composer />
            {suggestions.length > 0 && <NewChatSuggestions />}
          </ChatInputProvider>
        </ChatProvider>
      </AppNavigationProvider>
    </ExampleAccount>
  )
  // Only when the text field is there has the ref been called, so the handle must not be read
  // earlier.
  await expect.element(page.getByRole("textbox", { name: "Message" })).toBeVisible()
  // TypeScript doesn't see the assignment in the ref callback and takes the variable for null,
  // hence the detour over unknown.
  const handle = composer as unknown as ChatInputHandle
  return { close, composer: handle, address: store.getState, go: replace }
}

/** What is written there, with chips in brackets. */
const textOf = (composer: ChatInputHandle): string =>
  composer
    .getValues()
    .message.map(({ type, content }) => (type === "text" ? content : `[${content.selectedLabel}]`))
    .join("")

// "view" is no link parameter and stays in the address. The unknown skill is written out with a
// space after it, ready for a draft, which is why "/gone " ends in one.
it.each([
  { query: "draft=Plan+the+day&view=list", text: "Plan the day", left: "view=list" },
  { query: "skill=minutes&draft=of+today", text: "[Minutes] of today", left: "" },
  { query: "skill=gone", text: "/gone ", left: "" }
])("begins with what the address says: $query", async ({ query, text, left }) => {
  const { composer, address } = await open(query)
  // Mentions are looked up asynchronously before the text goes in, so it has to be polled for.
  await expect.poll(() => textOf(composer)).toBe(text)
  expect(address().queryString).toBe(left)
})

it("lets an agent answer that the address names, if there is one", async () => {
  const { composer, go } = await open("agent=skipper")
  const agent = { is: "wendle-agent", id: "skipper" }
  await expect.poll(() => composer.getValues().agent).toEqual(agent)
  // The first address has lost its parameters by now. That matters, since the link is read again
  // only when the address goes from asking for nothing to asking for something.
  go("/work?agent=gone&draft=Ahoy")
  await expect.poll(() => textOf(composer)).toBe("Ahoy")
  // An agent that can't be found leaves the earlier choice as it is.
  expect(composer.getValues().agent).toEqual(agent)
})

it("leaves what belongs to the next page to that one", async () => {
  const { composer, address, go } = await open()
  // The page under test is "/work", so a query that belongs to "/chat" must be neither read nor
  // removed.
  go("/chat?draft=For+the+chat")
  // Drawn already, as the one page still is when the app is on its way to the next.
  await new Promise((resolve) => requestAnimationFrame(resolve))
  expect(address().queryString).toBe("draft=For+the+chat")
  go("/work?draft=For+work")
  await expect.poll(() => textOf(composer)).toBe("For work")
})

it("has what was chosen for a new work chat until that is sent", async () => {
  const libraries = [{ id: "l", name: "Tide tables" }]
  const first = await open()
  // Setting a kept field is enough to store it; nothing is sent here.
  first.composer.setValues({ libraries })
  first.close()
  // A fresh mount has only localStorage to get the libraries from.
  const second = await open()
  expect(second.composer.getValues().libraries).toEqual(libraries)
  second.close()
  // One message makes the chat count as being created, so mounting alone already writes the state
  // that follows sending.
  const sending = await open("", [{}])
  sending.close()
  expect((await open()).composer.getValues().libraries).toEqual([])
})

const take = (title: string) => page.getByRole("button", { name: title }).click()

it("takes one suggestion in place of another, and after what somebody has written", async () => {
  const { composer } = await open("", [], ["Plan the day", "Count the wheels"])
  await take("Plan the day")
  await expect.poll(() => textOf(composer)).toBe("Plan the day")
  // The composer still holds exactly what the first suggestion put there, so this one replaces it.
  await take("Count the wheels")
  await expect.poll(() => textOf(composer)).toBe("Count the wheels")
  // Taking a suggestion focuses the composer, so the key lands in it. One character makes the text
  // the user's own, and the next suggestion goes after it with a blank line between.
  await userEvent.keyboard("!")
  await take("Plan the day")
  await expect.poll(() => textOf(composer)).toBe("Count the wheels!\n\nPlan the day")
})
