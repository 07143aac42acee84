import { useEffect, useEffectEvent, useState } from "react"
import { captureException } from "../../../base/telemetry/index.ts"
import { useAppNavigation } from "../../../service/navigation/index.ts"
import { getNewChatComposerDefaults, useChatComposer } from "../../../talk/composer/index.ts"
import { findAgent } from "../composer/findAgent.ts"
import { useSwitchOnConnectors } from "../composer/useSwitchOnConnectors.ts"
import { findLinkedMentions } from "./findLinkedMentions.ts"

const none: readonly string[] = []
/** What an address can ask for. Sending it stays with the user: anybody can write a link. */
const linkParameters = ["draft", "skill", "plugin", "agent", "integrations", "library", "document"]

export interface StartByLinkProps {
  /** The app is at its next address already while a page still waits for the one that follows it. */
  readonly pagePath: string
}

/** In the composer of a new chat: puts in what its address asks for, which the user then sends. */
export function StartByLink({ pagePath }: StartByLinkProps) {
  const composer = useChatComposer()
  const { pathname, queryString, replace } = useAppNavigation()
  const search = new URLSearchParams(pathname === pagePath ? queryString : "")
  const integrations = search.getAll("integrations").join(",")
  // The address loses them before it is known what they are.
  const [asked, setAsked] = useState({ integrations: "", ids: none })
  if (integrations !== asked.integrations) {
    setAsked({ integrations, ids: integrations === "" ? asked.ids : integrations.split(",") })
  }
  useSwitchOnConnectors(asked.ids)

  const chooseAgent = async (id: string): Promise<void> => {
    const agent = await findAgent(id)
    if (agent) composer.setValues({ agent })
  }
  const attachDocument = async (libraryId: string, documentId: string): Promise<void> => {
    const { findLinkedDocument } = await import("./findLinkedDocument.ts")
    const file = await findLinkedDocument(libraryId, documentId)
    if (file) composer.putBefore({ files: [file] })
  }
  const begin = useEffectEvent(async () => {
    const [draft = null, skill = null, plugin = null, agentId = null] = linkParameters.map((name) =>
      search.get(name)
    )
    const [libraryId, documentId] = [search.get("library"), search.get("document")]
    const others = Array.from(search).filter(([name]) => !linkParameters.includes(name))
    // A later visit of the page begins with nothing.
    replace(others.length > 0 ? `${pathname}?${new URLSearchParams(others)}` : pathname)
    if (agentId !== null) void chooseAgent(agentId).catch(captureException)
    if (libraryId !== null && documentId !== null) {
      void attachDocument(libraryId, documentId).catch(captureException)
    }
    const mentions = await findLinkedMentions({ skill, plugin })
    // A skill that is not to be found shows at least what was asked for.
    const text = skill === null || mentions.skill ? draft : `/${skill} ${draft ?? ""}`
    const { inputDefaultValue } = getNewChatComposerDefaults({ ...mentions, draft: text })
    if (inputDefaultValue) composer.putBefore({ message: inputDefaultValue.richInput })
  })
  const isAsked = linkParameters.some((name) => search.has(name))
  useEffect(() => {
    if (isAsked) void begin()
  }, [isAsked])
  return null
}
