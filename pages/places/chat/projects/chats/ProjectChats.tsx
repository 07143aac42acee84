/*
 * Lists a project's chats in one group and its archived chats in a second. The first group comes
 * with the project prop, while the archived chats are read here by a query of their own that asks
 * for READ_ONLY. Both go through Chats, which sorts them with the latest update first and shows
 * them in steps.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo, useState } from "react"
import { PERMISSIONS } from "#shared/records/chat/kinds.ts"
import type { ProjectWithChats } from "#shared/service/project.ts"
import {
  SivoButton,
  SivoListGroup,
  SivoListHeading,
  SivoListView
} from "../../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import type { ProjectPageProps } from "../ProjectPage.tsx"
import { ProjectChatRow } from "./ProjectChatRow.tsx"

/** The project's chats, and below them those that are archived. */
export function ProjectChats({ project, productType }: ProjectPageProps) {
  const t = useTranslations("Projects.page")
  const { data: archive } = useQuery(
    procedureUtils.project.byId.queryOptions({
      id: project.id,
      chatPermission: PERMISSIONS.READ_ONLY
    }),
    queryClient
  )
  // An archive that has not been read yet counts as empty, so its group appears only once there
  // are chats to put in it.
  const hasArchive = Object.keys(archive?.chats ?? {}).length > 0
  return (
    <SivoListView>
      {Object.keys(project.chats).length > 0 ? (
        <Chats label={t("chats")} project={project} productType={productType} />
      ) : (
        <p className="py-3 text-ui-sm text-muted">{t("empty")}</p>
      )}
      {archive && hasArchive && (
        <Chats hasHeading label={t("archived")} project={archive} productType={productType} />
      )}
    </SivoListView>
  )
}

interface ChatsProps extends ProjectPageProps {
  readonly label: string
  readonly hasHeading?: boolean
}

/** So many rows are shown at first, and more with each press. */
const rowsInStep = 50

function Chats({ label, hasHeading = false, project, productType }: ChatsProps) {
  const t = useTranslations("Projects.page")
  // One clock serves the whole group; its tick renders the rows again, so their relative times
  // keep up.
  const now = useNow({ updateInterval: 60_000 })
  // With 120 chats, 50 rows are shown and the button counts 70 more. One press makes it 100 rows
  // and 20 more; the next raises the limit to 150, and the button goes.
  const [rowCount, setRowCount] = useState(rowsInStep)
  // A tick of the clock leaves project the same, so the chats are not sorted again for it.
  const chats = useMemo(() => sortByUpdate(project), [project])
  return (
    <SivoListGroup role="group" aria-label={label}>
      {hasHeading && <SivoListHeading>{label}</SivoListHeading>}
      {chats.slice(0, rowCount).map((chat) => (
        <ProjectChatRow
          key={chat.id}
          chat={chat}
          projectId={project.id}
          productType={productType}
          now={now}
        />
      ))}
      {chats.length > rowCount && (
        <SivoButton
          variant="secondary"
          className="mt-3"
          onClick={() => setRowCount(rowCount + rowsInStep)}
        >
          {t("show_more", { count: chats.length - rowCount })}
        </SivoButton>
      )}
    </SivoListGroup>
  )
}

/**
 * The chats come as a record by key, so their order is made here. Those updated in the same
 * millisecond keep the order they have in the record.
 */
const sortByUpdate = ({ chats }: ProjectWithChats) =>
  Object.values(chats).toSorted((a, b) => b.updatedAt.getTime() - a.updatedAt.getTime())
