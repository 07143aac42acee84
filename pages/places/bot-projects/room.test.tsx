/*
 * Mounts an example room in a browser and drives it as a person would, by typing, pressing and
 * looking at what is on the page. Each test hands over a change object that replaces the answers
 * of named procedures, then checks the page or the calls those replacements have noted down. The
 * viewport is set before mounting, because heights and what is in view depend on it.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { refusal } from "../../bots/procedures/examples/refusal.ts"
import { aProjectAsk } from "../../bots/projects/examples/exampleProjects.ts"
import { aPost, ExampleRoom } from "./examples/ExampleRoom.tsx"

/**
 * The fields of a posting call that these tests read.
 */
interface Post {
  readonly text: string
  readonly messageId: string
}

it("keeps a post that was refused in the room, and sends it again as the same one", async () => {
  await page.viewport(1100, 800)
  const tries: Post[] = []
  const change = {
    "projects.post": (post: Post) => {
      tries.push(post)
      // Only the first try is refused. The second is answered under the very id that was sent.
      if (tries.length === 1) throw refusal({ code: "FORBIDDEN" })
      return aPost(post.messageId, 0, { text: post.text })
    }
  }
  await mount(<ExampleRoom change={change} />)
  const composer = page.getByRole("textbox", { name: "Message" })
  await composer.click()
  await userEvent.keyboard("Bring the buoys{Enter}")
  const post = page.getByRole("article").filter({ hasText: "Bring the buoys" })
  await expect
    .element(post.getByRole("status"))
    .toMatchTextContent("you are no longer in this project")
  // Meanwhile its author writes on.
  await userEvent.keyboard("And the flags")
  await post.getByRole("button", { name: "Try again" }).click()
  await expect.element(post.getByRole("status")).not.toBeInTheDocument()
  // The whole call must be equal, its id included; a new id would make the second try a second
  // post.
  expect(tries[1]).toEqual(tries[0])
  // Trying again must neither wipe the draft begun meanwhile nor leave the focus on the button
  // that was pressed.
  await expect.element(composer).toHaveTextContent("And the flags")
  await expect.element(composer).toHaveFocus()
})

it("takes the answer to a question of the project in its composer", async () => {
  await page.viewport(1100, 800)
  const taken: object[] = []
  const ask = aProjectAsk({ allowText: true })
  const change = {
    "projectInbox.list": () => ({ asks: [ask] }),
    "projectInbox.answer": (answer: object) => {
      taken.push(answer)
      return ask
    }
  }
  await mount(<ExampleRoom change={change} />)
  const composer = page.getByRole("textbox", { name: "Message" })
  await composer.click()
  // A draft for the room comes first, so the end of the test can tell whether the answer has used
  // it up or replaced it.
  await userEvent.keyboard("Later")
  await page.getByRole("button", { name: ask.question }).click()
  await page.getByRole("button", { name: "Write an answer" }).click()
  await userEvent.keyboard("Borrow them")
  // A press just after a card has come, or a letter, was meant for something else.
  await new Promise((resolve) => setTimeout(resolve, 800))
  await userEvent.keyboard("{Enter}")
  // The answer is sent after the key press returns, hence the polling. Only the text is compared,
  // so the call may carry other fields.
  await expect.poll(() => taken).toMatchObject([{ text: "Borrow them" }])
  // What was begun for the room is still there.
  await expect.element(composer).toMatchTextContent("Later")
  await expect.element(composer).toHaveFocus()
})

it("shows what strangers write, and does nothing of it", async () => {
  await page.viewport(1100, 800)
  // Raw markup and a remote picture stand in the first line; the second holds a forged mention, a
  // script address and calls typed by hand.
  const text = [
    "<img src=x onerror='document.title=1'> ![pixel](https://evil.example/x.png)",
    "[@Nora](mention/lead) [go](javascript:alert(1)) <!here> @nora"
  ].join("\n")
  // The second post is a hundred thousand opening brackets, a hard case for a parser. The first
  // post can only appear if the room gets through both.
  const change = {
    "projects.room": () => ({
      messages: [aPost("a", 1, { text }), aPost("b", 1, { text: "[".repeat(100_000) })],
      olderCursor: null
    })
  }
  await mount(<ExampleRoom change={change} />)
  const post = page.getByRole("article").first()
  // Seeing the markup as plain text proves that the post has been drawn. Without this wait, a
  // count of zero could just mean an empty page.
  await expect.element(post).toMatchTextContent("<img src=x")
  expect(post.element().querySelectorAll("img, [data-mention], a[href^=javascript]").length).toBe(0)
})

it("lets no post take the whole room, however few words it has", async () => {
  await page.viewport(1100, 800)
  // Nine hundred nested quotes around one word: a limit that counted words would let this through,
  // so the height itself must be limited.
  const change = {
    "projects.room": () => ({
      messages: [aPost("a", 1, { text: `${"> ".repeat(900)}deep` })],
      olderCursor: null
    })
  }
  await mount(<ExampleRoom change={change} />)
  const post = page.getByRole("article")
  // Measured anew with each call, which lets the poll below follow the post as it unfolds.
  const height = () => post.element().getBoundingClientRect().height
  await expect.element(post.getByRole("button", { name: "Show all of it" })).toBeVisible()
  expect(height()).toBeLessThan(1100)
  await post.getByRole("button", { name: "Show all of it" }).click()
  await expect.poll(height).toBeGreaterThan(1100)
})

it("leads to a post that was written long ago", async () => {
  await page.viewport(1100, 800)
  // The oldest comes first, so post 12 lies far from the end, where the room opens.
  const posts = Array.from({ length: 90 }, (_, place) =>
    aPost(`post ${place}`, 90 - place, { text: `Boat ${place}` })
  )
  const change = {
    "projects.room": ({ before }: { readonly before: string | null }) => {
      // Pages hold 30 posts. The first call gives 60 to 89, the one before post 60 gives 30 to 59,
      // and the one before post 30 gives 0 to 29, where post 12 is. There end is 30, so the cursor
      // is null and the history is over.
      const end = before === null ? 90 : posts.findIndex(({ messageId }) => messageId === before)
      const messages = posts.slice(end - 30, end)
      return { messages, olderCursor: end > 30 ? messages[0]?.messageId : null }
    }
  }
  await mount(<ExampleRoom change={change} postId="post 12" />)
  await expect.element(page.getByText("Boat 12", { exact: true })).toBeInViewport()
})
