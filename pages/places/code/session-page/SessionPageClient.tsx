/*
 * Takes the project and session ids from the route and mounts the session view inside a chat input
 * provider. The provider is keyed by the conversation key: React drops the input state below it
 * when that key changes, and keeps it while the key stays, even if the session id becomes another.
 */
import { useGetSystemDefaultProject } from "../../../coding/projects/index.ts"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { useNewSessionAddress } from "../home/useNewSessionAddress.ts"
import { useNewSessionStartsInProject } from "../project-page/useNewSessionStartsInProject.ts"
import { SessionPageView } from "./SessionPageView.tsx"
import { useConversationKey } from "./useConversationKey.ts"

/** The session that the address names. Nothing that belongs to one conversation may stay for the next. */
export function SessionPageClient() {
  const projectId = useRequiredRouteStringParam("projectId")
  const sessionId = useRequiredRouteStringParam("sessionId")
  useNewSessionAddress({ projectId, sessionId })
  const { data: noProject } = useGetSystemDefaultProject()
  // Until the query has data, `noProject?.id` is undefined, so the id from the route is passed on.
  useNewSessionStartsInProject(projectId === noProject?.id ? undefined : projectId)
  const conversationKey = useConversationKey(sessionId)
  return (
    <ChatInputProvider key={conversationKey}>
      <SessionPageView
        projectId={projectId}
        sessionId={sessionId}
        conversationKey={conversationKey}
      />
    </ChatInputProvider>
  )
}
