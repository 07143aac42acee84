/*
 * Lays out a project's page inside the providers of the composer, the conversation and the canvas,
 * whose state is there for what stands below them. Content reads the conversation and switches
 * between two looks: the project's head with the tabs below while nothing has been asked, and the
 * thread once there is a chat or a message. The project comes in as a prop and goes on to the
 * title, the head and the tabs.
 */
import { useEffect } from "react"
import type { ProductType } from "#shared/records/chat/index.ts"
import type { ProjectWithChats } from "#shared/service/project.ts"
import { IconFolder } from "../../../base/design-system/index.ts"
import { ProjectHead } from "../../../parts/landing/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { ChatContainer, useChat } from "../../../talk/conversation/index.ts"
import { CanvaProvider } from "../../../talk/open-canvas/index.ts"
import { ChatThread } from "../../../talk/thread/index.ts"
import { ChatOnComputer } from "../page/ChatOnComputer.tsx"
import { ChatPageFrame } from "../page/ChatPageFrame.tsx"
import { ChatInputPlace, preloadConversation } from "../page/latePageParts.tsx"
import { WorkProjectIcon } from "./icon/WorkProjectIcon.tsx"
import { ProjectTabs } from "./ProjectTabs.tsx"
import { ProjectTitleButton } from "./ProjectTitleButton.tsx"

export interface ProjectPageProps {
  readonly project: ProjectWithChats
  /** Of the page's address: its chats open there. */
  readonly productType: ProductType
}

/** A project: its chats, a composer for another one, and what they all share. */
export function ProjectPage({ project, productType }: ProjectPageProps) {
  // The title is keyed by the project's id, so that going from one project to another drops a
  // rename that was under way instead of carrying it over.
  return (
    <ChatInputProvider>
      <ChatContainer productType={productType} projectId={project.id}>
        <PageHeader>
          <ProjectTitleButton key={project.id} project={project} />
        </PageHeader>
        <CanvaProvider>
          <ChatOnComputer>
            <Content project={project} productType={productType} />
          </ChatOnComputer>
        </CanvaProvider>
      </ChatContainer>
    </ChatInputProvider>
  )
}

function Content({ project, productType }: ProjectPageProps) {
  const { chatId, messages } = useChat()
  // Runs once after the first render, when the browser has time to spare. A preload that fails is
  // ignored, since nothing here waits for it.
  useEffect(() => {
    // The first question must find the place for its answer.
    const idle = requestIdleCallback(() => void preloadConversation().catch(() => {}))
    // Leaving the page before the browser was idle calls the preload off.
    return () => cancelIdleCallback(idle)
  }, [])
  // Until the new chat has its own page, it is shown here.
  const isNew = chatId === null && messages.length === 0
  // The first message makes isNew false while chatId is still null: the thread takes the place of
  // the head, and false takes the place of the tabs.
  return (
    <ChatPageFrame
      isNew={isNew}
      hasListBelow
      input={<ChatInputPlace isTemporary={false} projectId={project.id} />}
      below={isNew && <ProjectTabs project={project} productType={productType} />}
    >
      {isNew ? <Head project={project} /> : <ChatThread />}
    </ChatPageFrame>
  )
}

const Head = ({ project: { icon, name } }: Pick<ProjectPageProps, "project">) => (
  <ProjectHead
    icon={<WorkProjectIcon icon={icon} size="md" fallback={<IconFolder size={20} aria-hidden />} />}
    name={name}
  />
)
