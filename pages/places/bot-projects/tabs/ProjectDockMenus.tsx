import { useCallback, useMemo, type ReactNode } from "react"
import { IconFolder, SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { toFileNameParts } from "../../../bots/documents/index.ts"
import { useDrive } from "../../../bots/projects/index.ts"
import { PanelDockMenus, type PanelDockMenu } from "../../../panels/dock/index.ts"
import { useModuleLinkCommands, useOpenUriWith } from "../../../parts/links/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { useOpenProjectPanel } from "./useOpenProjectPanel.ts"

/** A new tab finds the project's files by their names. */
export function ProjectDockMenus({ children }: { readonly children: ReactNode }) {
  const t = useTranslations("Bots.project_tabs")
  const { files } = useDrive(useRoomHost().projectId)
  const open = useOpenProjectPanel()
  const { openUri } = useOpenUriWith(useModuleLinkCommands(), "new_tab", "toast")
  const openAddress = useCallback(
    (address: string) => {
      const url = URL.parse(address)
      if (url) void openUri(url)
    },
    [openUri]
  )
  const menus = useMemo((): readonly PanelDockMenu[] => {
    const items = files.map(({ path }) => {
      const { fileName, folder } = toFileNameParts(path)
      return {
        key: path,
        icon: <SivoDocumentIcon name={fileName} />,
        title: fileName,
        ...(folder !== null && { subtitle: folder }),
        onSelect: () => void open({ kind: "doc", path })
      }
    })
    return [
      {
        id: "project files",
        label: t("files"),
        icon: <IconFolder size={16} />,
        count: items.length,
        presence: "overflow",
        items
      }
    ]
  }, [files, open, t])
  return (
    <PanelDockMenus menus={menus} openAddress={openAddress}>
      {children}
    </PanelDockMenus>
  )
}
