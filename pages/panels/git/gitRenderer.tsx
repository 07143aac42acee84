import { gitModule } from "#shared/desktop/modules/index.ts"
import { IconChanges } from "../../base/design-system/index.ts"
import type { ModuleRenderer } from "../dock/index.ts"
import { draftTexts, itemMenuTexts } from "../workspace-files/index.ts"
import { GitPanel } from "./lateGitPanel.ts"
import texts from "./module-texts/en.json" with { type: "json" }

/** What has changed in a session's folder, beside the session. */
export const gitRenderer: ModuleRenderer<typeof gitModule> = {
  module: gitModule,
  icon: IconChanges,
  panels: { git: { render: () => <GitPanel /> } },
  texts: { ...itemMenuTexts, ...draftTexts, ...texts }
}
