import { useEffect, useEffectEvent } from "react"
import {
  NEW_CODE_PROJECT_PARAM,
  NEW_SESSION_DRAFT_PARAM,
  NEW_SESSION_SELECT_PROJECT_PARAM,
  useAppNavigationActions
} from "../../../service/navigation/index.ts"
import { useChatComposer } from "../../../talk/composer/index.ts"
import { useHomeSearch } from "./useHomeSearch.ts"

/** In the composer: puts in what a link says. Sending it stays with the user, for anybody can write a link. */
export function TakeLinkedDraft() {
  const composer = useChatComposer()
  const { replace } = useAppNavigationActions()
  const search = useHomeSearch()
  const draft = search.get(NEW_SESSION_DRAFT_PARAM)
  // One at a time: each takes its own part from the address that it has seen.
  const isItsTurn =
    draft !== null &&
    search.get(NEW_SESSION_SELECT_PROJECT_PARAM) === null &&
    search.get(NEW_CODE_PROJECT_PARAM) === null
  const take = useEffectEvent(() => {
    replace(search.hrefWithout(NEW_SESSION_DRAFT_PARAM))
    if (draft?.trim()) composer.putBefore({ message: [{ type: "text", content: draft }] })
  })
  useEffect(() => {
    if (isItsTurn) take()
  }, [isItsTurn])
  return null
}
