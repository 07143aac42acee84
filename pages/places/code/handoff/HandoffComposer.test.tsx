/*
 * Mounts the composer over real session storage and a service that first refuses and then accepts.
 * The test sends a message, writes on, and sends again, then looks at what reached the service,
 * which session was reported and what was left for its draft.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { createOptimisticSession } from "../../../coding/session-records/index.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ExampleCodeAccess } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ExampleNavigation } from "../../../service/navigation/examples/ExampleNavigation.tsx"
import { aCloudProject, answerForHome, codeServiceWith } from "../home/examples/ExampleHome.tsx"
import { HandoffComposer } from "./HandoffComposer.tsx"
import { HandoffProgress } from "./HandoffProgress.ts"
import { writeSessionHandoff } from "./SessionHandoff.ts"

it("gives back what was refused with what was written since, and sends it once", async () => {
  answerForHome({ isOnWeb: true })
  // A set, so calls that repeat the same text leave one entry.
  const sent = new Set<string>()
  // While true, creation throws, after the text has been noted.
  let isAway = true
  const project = aCloudProject({ isDefault: true })
  const service = codeServiceWith([project], {
    "sessions.create": ({ content }: { content: readonly { text: string }[] }) => {
      sent.add(content.map(({ text }) => text).join(""))
      if (isAway) throw new Error("Away")
      return { ...createOptimisticSession("c", "h", "cloud-sandbox"), id: "made" }
    }
  })
  // What an earlier run left in the storage must not be read as this handoff.
  sessionStorage.clear()
  const draft = { message: [{ type: "text" as const, content: "Fix it." }], connectors: [] }
  const handoff = { source: "elsewhere", draft, submittedDraft: null, toolsets: [] }
  writeSessionHandoff(sessionStorage, "h", handoff)
  // Collects the messages that pass to the new session's draft.
  const left: unknown[] = []
  const progress = new HandoffProgress({
    id: "h",
    storage: sessionStorage,
    telemetry: { submitted: () => {}, failed: () => {}, succeeded: () => {} },
    setSessionDraft: (_, { message }) => left.push(message)
  })
  const created: string[] = []
  await mount(
    <SivoKeybindingProvider>
      <ExampleAccount>
        <ExampleCodeAccess service={service}>
          <ExampleNavigation pathname="/code/handoff">
            <HandoffComposer
              id="h"
              project={project}
              progress={progress}
              onCreated={({ id }) => created.push(id)}
            />
          </ExampleNavigation>
        </ExampleCodeAccess>
      </ExampleAccount>
    </SivoKeybindingProvider>
  )
  const field = page.getByRole("textbox", { name: "Message" })
  await expect.element(field).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  // Waits until the first request has reached the service, so "Soon." is written after the sending
  // and is not part of it.
  await expect.poll(() => sent.size).toBe(1)
  await userEvent.keyboard("Soon.")
  // The refused message stands first and the later words behind it, in the same field.
  await expect.element(field).toHaveTextContent("Fix it.Soon.")
  isAway = false
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => created).toEqual(["made"])
  // Joining may put white space between the two parts, so it is taken out before comparing: "Fix
  // it." becomes "Fixit.".
  expect([...sent].map((text) => text.replace(/\s/g, ""))).toEqual(["Fixit.", "Fixit.Soon."])
  // One handover with an empty message: "Soon." went out with the second sending, so nothing may
  // be left to appear again in the session.
  expect(left).toEqual([[]])
})
