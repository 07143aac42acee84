/*
 * Checks what a composer offers at its place, and what the code composer makes of its features. A
 * table lays changes over one base and one context, so that a row names only what differs and what
 * should come of it. Comparisons are partial: settings that a row doesn't name go unchecked.
 */
import { expect, it } from "vitest"
import { CHAT_INPUT_SETTINGS, type ChatInputSettings } from "./ChatInputSettings.ts"
import { getComposerFeatureSettings, withCodeCommands } from "./codeComposerSettings.ts"
import {
  resolveChatInputSettings,
  type ChatInputSettingsContext
} from "./resolveChatInputSettings.ts"

const shown = { access: "write" } as const
/**
 * Libraries and tools, hidden in the chat defaults, are opened here so that a case can show them
 * being hidden. The three tools cover one that work mode keeps, one already hidden and one that
 * work mode doesn't know.
 */
const base: ChatInputSettings = {
  ...CHAT_INPUT_SETTINGS,
  libraries: shown,
  agents: { ...shown, sources: ["wendle"] },
  connectors: shown,
  tools: {
    ...shown,
    details: { web_search: "write", generate_image: "hidden", websearch: "write" }
  }
}
/**
 * This context takes nothing away, so a row sees only the effect of its own change.
 */
const context: ChatInputSettingsContext = {
  productType: "chat",
  chatMode: "default",
  documentLibraryEnabled: true,
  hasAttachmentUploader: true
}
/**
 * One shared function, because functions are compared by identity.
 */
const renderSubMenu = () => null

it.each<{
  when: string
  given?: Partial<ChatInputSettings>
  at?: Partial<ChatInputSettingsContext>
  expected: Partial<ChatInputSettings>
}>([
  {
    when: "work: the harness picks connectors and tools",
    at: { productType: "work" },
    expected: {
      skills: { access: "write", allowedSources: ["registry"] },
      agents: { access: "unavailable", sources: [] },
      connectors: { access: "read" },
      tools: {
        access: "hidden",
        details: { web_search: "write", generate_image: "hidden", websearch: "hidden" }
      }
    }
  },
  {
    when: "work without tools: none by name either",
    given: { tools: { access: "hidden", details: { web_search: "write" } } },
    at: { productType: "work" },
    expected: { tools: { access: "hidden", details: { web_search: "hidden" } } }
  },
  {
    when: "projects that are kept elsewhere",
    given: { projects: { access: "hidden", renderSubMenu } },
    expected: { projects: { access: "write", renderSubMenu } }
  },
  {
    when: "incognito: no projects, wherever they are kept",
    given: { projects: { access: "write", renderSubMenu } },
    at: { chatMode: "incognito" },
    expected: { projects: { access: "hidden", renderSubMenu } }
  },
  {
    when: "nothing that takes files, and no libraries",
    at: { hasAttachmentUploader: false, documentLibraryEnabled: false },
    expected: { fileUpload: { access: "hidden" }, libraries: { access: "hidden" } }
  }
])("$when", ({ given, at, expected }) => {
  // The spread is shallow: a row that gives tools replaces their details as well.
  const settings = { ...base, ...given }
  // The base allows uploads, so the uploader is missing exactly in the row that takes it away.
  expect(resolveChatInputSettings(settings, { ...context, ...at })).toMatchObject({
    settings: expected,
    missingFileUploader: at?.hasAttachmentUploader === false
  })
})

it("lets references to connectors win in the code composer, and keeps a text-only one plain", () => {
  // Both connector flags are on, to show which of them decides the access.
  const settings = getComposerFeatureSettings({
    canUseConnectors: true,
    canUseConnectorReferences: true,
    canUseSkills: false,
    canUseFileUpload: true
  })
  expect(settings).toMatchObject({
    connectors: { access: "read", mentions: { access: "write", inlineReference: true } },
    skills: { access: "hidden" },
    fileUpload: { access: "write" }
  })
  // The upload that was "write" above is hidden again, while the commands stay.
  expect(withCodeCommands({ ...settings, interactionMode: "text-only" }, shown)).toMatchObject({
    connectors: { access: "hidden" },
    fileUpload: { access: "hidden" },
    commands: shown
  })
})
