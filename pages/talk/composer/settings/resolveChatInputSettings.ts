/*
 * Fits a composer's base settings to the place where it stands. The product and the chat mode are
 * applied first, then libraries and file upload are hidden where the context can't serve them. For
 * work, the harness rules replace skills, agents, connectors and tools. The base is not changed;
 * each step returns it as it is or builds a new object.
 */
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/index.ts"
import { isWorkModeSlashTool } from "../content/chipKinds.ts"
import {
  isSettingHidden,
  isSettingSuppressed,
  isSettingWrite,
  type ChatInputSettings,
  type SettingAccess,
  type ToolsSetting
} from "./ChatInputSettings.ts"

export interface ChatInputSettingsContext {
  readonly productType: ProductType
  readonly chatMode: "default" | "incognito"
  readonly documentLibraryEnabled: boolean
  readonly hasAttachmentUploader: boolean
}

export interface ResolvedChatInputSettings {
  readonly settings: ChatInputSettings
  /** Files would be welcome here, but nothing can take them. */
  readonly missingFileUploader: boolean
}

/** What a composer offers at its place. */
export function resolveChatInputSettings(
  base: ChatInputSettings,
  context: ChatInputSettingsContext
): ResolvedChatInputSettings {
  const settings = resolveProductSurfaceSetting(base, context)
  // Only an upload set to "write" can miss its uploader; where it is hidden anyway, nothing is
  // reported.
  const missingFileUploader = isSettingWrite(settings.fileUpload) && !context.hasAttachmentUploader
  // The context can only take away here: an enabled library keeps the access it had, so a hidden
  // one stays hidden.
  return {
    missingFileUploader,
    settings: {
      ...settings,
      ...(!context.documentLibraryEnabled && { libraries: { access: "hidden" } }),
      ...(missingFileUploader && { fileUpload: { access: "hidden" } })
    }
  }
}

export function resolveProductSurfaceSetting(
  base: ChatInputSettings,
  { productType, chatMode }: Pick<ChatInputSettingsContext, "productType" | "chatMode">
): ChatInputSettings {
  const settings =
    productType === PRODUCT_TYPES.WORK ? { ...base, ...resolveAgenticHarnessSettings(base) } : base
  const { projects } = settings
  // This must return before the check below, which would turn hidden projects with a renderSubMenu
  // back to "write".
  if (chatMode === "incognito") {
    return { ...settings, projects: { ...projects, access: "hidden" } }
  }
  // Whoever keeps the project elsewhere can still offer the choice here.
  const isOfferedElsewhere = projects.renderSubMenu !== undefined && isSettingHidden(projects)
  // Only "hidden" is raised to "write"; projects that are "read" or "unavailable" stay so.
  return isOfferedElsewhere ? { ...settings, projects: { ...projects, access: "write" } } : settings
}

/** Where a harness answers it picks connectors and tools itself. */
export const resolveAgenticHarnessSettings = ({
  agents,
  connectors,
  skills,
  tools
}: ChatInputSettings): Pick<ChatInputSettings, "skills" | "agents" | "connectors" | "tools"> => ({
  skills: { ...skills, access: "write" },
  agents: { access: isSettingHidden(agents) ? "hidden" : "unavailable", sources: [] },
  connectors: { ...connectors, access: isSettingHidden(connectors) ? "hidden" : "read" },
  tools: resolveAgenticHarnessTools(tools)
})

/** Some tools can still be asked for in the text. */
export function resolveAgenticHarnessTools(tools: ToolsSetting): ToolsSetting {
  // A tool is offered only if the tools as a whole, the tool itself and work mode all allow it.
  // With tools at "write", a "write" for web_search stays, while one for a name that isn't a work
  // mode slash tool becomes "hidden".
  const resolve = (tool: string, access: SettingAccess): SettingAccess => {
    const isOffered =
      !isSettingSuppressed(tools) && isWorkModeSlashTool(tool) && !isSettingSuppressed({ access })
    return isOffered ? "write" : "hidden"
  }
  const details = Object.entries(tools.details).map(([tool, access]) => [
    tool,
    resolve(tool, access)
  ])
  // The control is hidden, but the details still say which tools the text may ask for. Don't
  // resolve a result again: its hidden access would then hide every tool in the details.
  return { access: "hidden", details: Object.fromEntries(details) as ToolsSetting["details"] }
}
