/*
 * Runs the page for a new project in a browser, against answers that record what they are asked.
 * Both tests close the page and open it again, since a draft has to outlive it. The first follows
 * a failed try through to one project and an emptied editor; the second has a project arrive after
 * its writer has left and come back.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../base/design-system/index.ts"
import { ExampleProjects } from "../../bots/projects/examples/ExampleProjects.tsx"
import { NewProjectPage } from "./NewProjectPage.tsx"

interface Created {
  readonly projectId: string
  readonly name: string
  readonly memberIds: readonly string[]
}

// The order carries the test: write and mention, fail, close, open again, succeed, open once more.
// Each step relies on the draft that the one before has left.
it("keeps a sentence with its people until one project is made of it", async () => {
  const tries: Created[] = []
  const posts: { readonly text: string; readonly messageId: string }[] = []
  const created: string[] = []
  const answers = {
    "projects.create": (input: Created) => {
      tries.push(input)
      // Only the first try fails. The second has to go through with the same id for the test to
      // pass.
      if (tries.length === 1) throw new Error("The connection was cut")
      return { projectId: input.projectId, notAdded: [] }
    },
    "projects.addMembers": () => ({ notAdded: [] }),
    "projects.get": ({ projectId }: { readonly projectId: string }) => ({
      projectId,
      name: "",
      emoji: "",
      members: [{ id: "idris", handle: "idris", name: "Idris Okafor", kivets: [] }],
      links: []
    }),
    "projects.post": (post: (typeof posts)[number]) => {
      posts.push(post)
      return {
        ...post,
        projectId: "p",
        author: { kind: "project_bot" },
        reactions: [],
        content: []
      }
    }
  }
  // Each call mounts a new page, so words that are still there afterwards come from the kept draft
  // and not from the state of a component.
  const open = () =>
    mount(
      <ExampleProjects answers={answers} people={[{ uuid: "idris", name: "Idris Okafor" }]}>
        <NewProjectPage onCancel={() => {}} onCreated={(projectId) => created.push(projectId)} />
      </ExampleProjects>
    )
  // A locator looks for its element each time it is used, so this one serves all the pages opened
  // below.
  const editor = page.getByRole("textbox", { name: "What the project is for" })
  const close = await open()
  await editor.click()
  await userEvent.keyboard("Paint the boats with")
  await page.getByRole("button", { name: "Mention somebody" }).click()
  await userEvent.keyboard("idr")
  await expect.element(page.getByRole("option", { name: "Idris Okafor" })).toBeVisible()
  await userEvent.keyboard("{Enter}soon")
  await expect.element(editor).toHaveTextContent("Paint the boats with IIdris soon")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("alert")).toBeVisible()
  // After a failure the writer can go on at once, without clicking into the text again.
  await expect.element(editor).toHaveFocus()
  expect(tries.length).toBe(1)
  close()

  const closeAgain = await open()
  await expect.element(editor).toHaveTextContent("Paint the boats with IIdris soon")
  // Two quick clicks may start one try only: with the failed one that makes 2, and created holds a
  // single id.
  await page.getByRole("button", { name: "Start the project" }).dblClick()
  await expect.poll(() => created).toEqual([tries[0]?.projectId])
  expect(tries.length).toBe(2)
  // The same words again have to ask for the same project, so that a retry after a cut connection
  // doesn't make a second one.
  expect(tries[1]).toMatchObject({ projectId: tries[0]?.projectId, memberIds: ["idris"] })
  expect(posts).toMatchObject([{ text: "Paint the boats with @idris soon", mentions: ["idris"] }])
  closeAgain()
  await open()
  // Once the project is there its draft is forgotten, and a new page begins empty.
  await expect.element(editor).toBeEmptyDOMElement()
})

it("leaves whoever has gone on meanwhile where they are, with what they have written since", async () => {
  // Holds the creation open until the test resolves it, so the page can be closed and opened again
  // in between.
  const begun = Promise.withResolvers<void>()
  const asked: Created[] = []
  const created: string[] = []
  const answers = {
    "projects.create": async (input: Created) => {
      asked.push(input)
      await begun.promise
      return { projectId: input.projectId, notAdded: [] }
    },
    "projects.post": (post: object) => ({
      ...post,
      author: { kind: "project_bot" },
      mentions: [],
      reactions: [],
      content: []
    })
  }
  const open = () =>
    mount(
      <ExampleProjects answers={answers}>
        <SivoInternalToaster />
        <NewProjectPage onCancel={() => {}} onCreated={(projectId) => created.push(projectId)} />
      </ExampleProjects>
    )
  const editor = page.getByRole("textbox", { name: "What the project is for" })
  const close = await open()
  await editor.click()
  await userEvent.keyboard("Paint the boats{Enter}")
  await expect.poll(() => asked.length).toBe(1)
  close()

  await open()
  await editor.click()
  // These words come after the request has gone out, so they belong to no project yet and have to
  // survive its arrival.
  await userEvent.keyboard("{End} and the jetty")
  begun.resolve()
  await expect.element(page.getByText("Your new project is there")).toBeVisible()
  await expect.element(editor).toHaveTextContent("Paint the boats and the jetty")
  // The finished project is announced in a toast. Calling onCreated here would take the writer
  // away from the new words.
  expect(created).toEqual([])
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => created.length).toBe(1)
  // The text has changed since the first try, so it is a project of its own, with another id.
  expect(asked[1]?.projectId).not.toBe(asked[0]?.projectId)
})
