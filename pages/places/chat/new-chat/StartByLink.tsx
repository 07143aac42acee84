import { useEffect, useEffectEvent, useState } from "react"
import { useAppNavigation } from "../../../service/navigation/index.ts"
import { useChatComposer } from "../../../talk/composer/index.ts"
import { useSwitchOnConnectors } from "../composer/useSwitchOnConnectors.ts"

const none: readonly string[] = []

/** In the composer of a new chat: puts in what the address asks for, which the user then sends. */
export function StartByLink() {
  const composer = useChatComposer()
  const { pathname, queryString, replace } = useAppNavigation()
  const search = new URLSearchParams(queryString)
  const integrations = search.getAll("integrations").join(",")
  const draft = search.get("draft")
  // The address loses them before it is known what they are.
  const [asked, setAsked] = useState({ integrations: "", ids: none })
  if (integrations !== asked.integrations) {
    setAsked({ integrations, ids: integrations === "" ? asked.ids : integrations.split(",") })
  }
  useSwitchOnConnectors(asked.ids)

  const begin = useEffectEvent((draft: string | null) => {
    const params = new URLSearchParams(queryString)
    params.delete("integrations")
    params.delete("draft")
    // A later visit of the page begins with nothing.
    replace(params.size > 0 ? `${pathname}?${params}` : pathname)
    if (draft) composer.putBefore({ message: [{ type: "text", content: draft }] })
  })
  useEffect(() => {
    if (integrations !== "") begin(draft)
  }, [integrations, draft])
  return null
}
