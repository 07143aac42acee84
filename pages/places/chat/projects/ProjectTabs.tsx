/*
 * Shows a project's chats and its settings as two tabs, with the chats open first. Which tab is
 * open is state of this component alone, so it starts at the chats again whenever the tabs are
 * mounted anew.
 */
import { useState } from "react"
import {
  PageContainer,
  SivoTabs,
  SivoTabsContent,
  SivoTabsList,
  SivoTabsTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ProjectChats } from "./chats/ProjectChats.tsx"
import type { ProjectPageProps } from "./ProjectPage.tsx"
import { useTrackProjectTabSwitch } from "./projectTracking.ts"
import { ProjectSettings } from "./settings/ProjectSettings.tsx"

/**
 * Each entry serves as a tab's value and as its translation key under Projects.page, and must
 * match the value of a SivoTabsContent below. A new tab needs all three.
 */
const tabs = ["chats", "settings"] as const

/** What stands below the composer of a project's page. */
export function ProjectTabs({ project, productType }: ProjectPageProps) {
  const t = useTranslations("Projects.page")
  const [tab, setTab] = useState<string>("chats")
  const trackTabSwitch = useTrackProjectTabSwitch(project)
  return (
    <SivoTabs
      aria-label={t("tabs")}
      value={tab}
      onValueChange={(tab) => {
        // This tab is the one just chosen; it hides the outer one, which still holds the previous
        // value.
        trackTabSwitch(tab)
        setTab(tab)
      }}
      className="mt-8"
    >
      <PageContainer>
        <SivoTabsList>
          {tabs.map((tab) => (
            <SivoTabsTrigger key={tab} value={tab}>
              {t(tab)}
            </SivoTabsTrigger>
          ))}
        </SivoTabsList>
        <SivoTabsContent value="chats" className="pt-2 pb-8 outline-none">
          <ProjectChats project={project} productType={productType} />
        </SivoTabsContent>
        <SivoTabsContent value="settings" className="pt-2 pb-8 outline-none">
          <ProjectSettings project={project} />
        </SivoTabsContent>
      </PageContainer>
    </SivoTabs>
  )
}
