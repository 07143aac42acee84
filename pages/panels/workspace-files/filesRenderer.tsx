/*
 * Ties the files module to its icon, panels, texts and commands. `open` shows a link in the files
 * panel, the two commands for other programs share `openOutside` and differ in the target, and
 * `reveal` makes its own call.
 */
import { EDITORS } from "#shared/desktop/links/index.ts"
import { FILE_LINK_TARGETS, filesModule } from "#shared/desktop/modules/index.ts"
import {
  IconExternalLink,
  IconFileCode,
  IconFolder,
  IconFolderOpen
} from "../../base/design-system/index.ts"
import type { ModuleRenderer } from "../dock/index.ts"
import { draftTexts } from "./drafts/draftTexts.ts"
import { itemMenuTexts } from "./item-menu/itemMenuTexts.ts"
import { AttachmentPanel, FilesPanel } from "./latePanels.ts"
import { openInFiles } from "./links/openInFiles.ts"
import { openOutside } from "./links/openOutside.ts"
import texts from "./module-texts/en.json" with { type: "json" }

/** The files of a session, beside it. */
export const filesRenderer: ModuleRenderer<typeof filesModule> = {
  module: filesModule,
  icon: IconFolder,
  panels: {
    files: { render: () => <FilesPanel /> },
    attachment: { render: () => <AttachmentPanel /> }
  },
  texts: { ...itemMenuTexts, ...draftTexts, ...texts },
  commands: {
    open: { execute: ({ url }, host) => openInFiles(url, host) },
    open_with_default_app: {
      icon: IconExternalLink,
      // The default app is a target beside the editors. `openOutside` falls back to the files
      // panel for an editor, but not for this one.
      execute: ({ url }, host) => openOutside(url, FILE_LINK_TARGETS.systemDefault, host)
    },
    open_in_editor: {
      icon: IconFileCode,
      title: ({ editor }, t) => t("context_menu_open_in_editor", { editor: EDITORS[editor].name }),
      execute: ({ url, editor }, host) => openOutside(url, editor, host)
    },
    reveal: {
      icon: IconFolderOpen,
      async execute({ url }, { rpc }) {
        // A rejected call becomes null and ends as "unavailable", just like a result that is not
        // ok.
        const result = await rpc.command("ShowFileLink", { url }).catch(() => null)
        return { type: result?.ok ? "completed" : "unavailable" }
      }
    }
  }
}
