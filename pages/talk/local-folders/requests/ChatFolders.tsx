import { useEffect } from "react"
import { useChat } from "../../conversation/index.ts"
import { useReportingLocalFolderApi } from "../desktop/usePageLocalFolderApi.ts"
import { useAreFoldersOffered } from "../useAreFoldersOffered.ts"
import { followNewChat, useLocalFolderChat } from "./draftFolders.ts"
import { useChatLocalFolderForRequests } from "./useChatLocalFolderForRequests.ts"
import { useEndLostAnswers } from "./useEndLostAnswers.ts"

/** Stands in a chat: its requests tell which folders the assistant gets, and a new chat keeps its own. */
export function ChatFolders() {
  const { conversation } = useChat()
  const { place } = conversation
  const isOffered = useAreFoldersOffered()
  const { api } = useReportingLocalFolderApi(isOffered)
  const readForRequest = useChatLocalFolderForRequests({ ...place, isOffered })
  useLocalFolderChat(api, place)
  useEndLostAnswers(api)
  // Before the conversation goes on with what an earlier page has left.
  useEffect(() => conversation.shareComputer(readForRequest), [conversation, readForRequest])
  useEffect(() => {
    if (api) followNewChat(api, conversation)
  }, [api, conversation])
  return null
}
