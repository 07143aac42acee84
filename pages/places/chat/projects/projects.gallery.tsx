import { useState } from "react"
import type { ProjectRequest } from "#shared/service/project.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { IconFolder, SivoFlex, type AgentAvatarRecord } from "../../../base/design-system/index.ts"
import { aListChat } from "../../../parts/chat-lists/examples/aListChat.ts"
import { aProjectWithChats } from "../../../parts/chat-lists/examples/aProjectWithChats.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { AgentAvatarLink, AgentAvatarPlaceholder } from "./agent-avatar/AgentAvatarLink.tsx"
import { ProjectChats } from "./chats/ProjectChats.tsx"
import { ExampleProject } from "./examples/ExampleProject.tsx"
import { WorkProjectIcon } from "./icon/WorkProjectIcon.tsx"
import type { ProjectPageProps } from "./ProjectPage.tsx"
import { ProjectSettings } from "./settings/ProjectSettings.tsx"

const titles = [
  "Shelf plan",
  "Donaudampfschifffahrtsgesellschaftskapitänsmützenabzeichenverordnung",
  "أسئلة لمورّد الحليب"
]

const answerProject = () =>
  answerService({
    "user.session": () => aSession(),
    "settings.get": () => ({ oskaWorkLocalFolderEnabled: { value: false } }),
    "project.byId": ({ chatPermission }: ProjectRequest) =>
      aProjectWithChats(
        (chatPermission ? ["Opening hours"] : titles).map((title) =>
          aListChat({ id: title, title, generatedTitle: title })
        )
      )
  })

function Chats() {
  useState(answerProject)
  return <ExampleProject View={WorkChats} />
}

const WorkChats = ({ project }: Pick<ProjectPageProps, "project">) => (
  <ProjectChats project={project} productType="work" />
)

function Settings() {
  useState(answerProject)
  return <ExampleProject View={ProjectSettings} />
}

const avatar: AgentAvatarRecord = { type: "brand_avatar", brand_avatar_id: "oska" }

function Icons() {
  return (
    <SivoFlex gap={3}>
      {(["sm", "md", "lg", "2xl"] as const).map((size) => (
        <WorkProjectIcon key={size} icon="☀" size={size} fallback={null} />
      ))}
      <WorkProjectIcon icon={null} size="sm" fallback={<IconFolder size={16} aria-hidden />} />
      <AgentAvatarLink aria-label="Agent" avatar={avatar} onClick={() => {}} />
      <AgentAvatarPlaceholder aria-label="Agent" avatar={null} onClick={() => {}} />
    </SivoFlex>
  )
}

export default { title: "Projects", examples: { Chats, Settings, Icons } } satisfies GallerySection
