/*
 * Draws two gallery examples of the composer: one with the slash menu opened by a typed "/", one
 * with the settings menu opened by a click. Both register invented answers for the service first
 * and then render a ChatInput inside an ExampleAccount. Nobody has to press anything: a small
 * child component types in the first, and a timer finds and clicks the button in the second.
 */
import { useEffect, useRef } from "react"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { useEditor } from "../editor/EditorContext.ts"
import { ChatInput } from "../form/ChatInput.tsx"
import { ChatInputSettingsMenu } from "./ChatInputSettingsMenu.tsx"
import { SlashCommandMenu } from "./SlashCommandMenu.tsx"

const aSkill = (title: string, description: string) => ({
  skillId: title,
  title,
  description,
  isEnabled: true,
  isOwner: false,
  source: "user",
  version: 1,
  metadata: { sharingScope: "private", latestVersion: 1 },
  attributes: { extra: {} }
})

/**
 * Called at the top of each example, so the answers are registered before the children render and
 * ask for them.
 */
function answer() {
  answerService({
    "user.session": () => aSession(),
    "knowledgeBase.access": () => ({ type: "enabled" }),
    "skills.list": () => ({
      data: [
        aSkill("Minutes", "Writes what was decided, and who does it"),
        aSkill("Price letters", "Tells customers of new prices as the dairy does")
      ]
    }),
    "plugins.list": () => ({
      plugins: [
        { id: "h", name: "Harbour office", description: "Forms and letters", components: [] }
      ]
    }),
    "integrations.connectorIntegrations": () => [
      { id: "m", dbName: "harbour_mail", displayName: "Harbour Mail", iconUrl: null }
    ],
    "agent.list": () => [{ id: "c", name: "Cheese letters", description: "Answers customers" }]
  })
}

/** As if the user had pressed the key. */
function TypeSlash() {
  // The editor comes from a context, which is why this is a component inside ChatInput and not an
  // effect in Open.
  const editor = useEditor()
  const isTyped = useRef(false)
  useEffect(() => {
    // The ref outlives a second run of the effect, as in React's strict mode or with a new editor,
    // so the text gets one "/" and not two.
    if (isTyped.current) return
    isTyped.current = true
    editor.focus()
    editor.typeText("/")
  }, [editor])
  return null
}

function Open() {
  answer()
  return (
    <ExampleAccount>
      <div className="flex h-90 flex-col justify-end p-4">
        <ChatInput
          onSubmit={() => true}
          onFiles={() => {}}
          tools={<ChatInputSettingsMenu productType="chat" chatVisibility="private" />}
          defaultValues={{
            agent: { is: "wendle-agent", id: "c" },
            connectors: [{ id: "m", name: "Harbour Mail" }]
          }}
        >
          <SlashCommandMenu productType="chat" chatVisibility="private" />
          <TypeSlash />
        </ChatInput>
      </div>
    </ExampleAccount>
  )
}

function SettingsMenu() {
  answer()
  const place = useRef<HTMLDivElement>(null)
  // The button comes with the account.
  useEffect(() => {
    // Looks every 50 ms until the button is drawn. The query starts at this example's own element,
    // so a like button elsewhere on the page is not clicked.
    const search = setInterval(() => {
      const button = place.current?.querySelector<HTMLElement>("[aria-haspopup=dialog]")
      if (!button) return
      clearInterval(search)
      button.focus()
      button.click()
    }, 50)
    // Ends the search if the example goes away before the button came. Clearing an interval that
    // is already cleared does nothing.
    return () => clearInterval(search)
  }, [])
  return (
    <ExampleAccount>
      <div ref={place} className="flex h-90 flex-col justify-end p-4">
        <ChatInput
          onSubmit={() => true}
          tools={<ChatInputSettingsMenu productType="chat" chatVisibility="private" />}
        />
      </div>
    </ExampleAccount>
  )
}

export default {
  title: "Slash menu",
  examples: {
    Open: { Example: Open, frameHeight: 380 },
    "Settings menu": { Example: SettingsMenu, frameHeight: 380 }
  }
} satisfies GallerySection
