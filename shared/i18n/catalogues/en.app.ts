// Written by `npm run generate`.
import account from "../../account/en.json" with { type: "json" }
import accountMenu from "../../account-menu/en.json" with { type: "json" }
import accountPages from "../../account-pages/en.json" with { type: "json" }
import agentBuilder from "../../agent-builder/en.json" with { type: "json" }
import agents from "../../agents/en.json" with { type: "json" }
import alerts from "../../alerts/en.json" with { type: "json" }
import announcements from "../../announcements/en.json" with { type: "json" }
import chat from "../../chat/en.json" with { type: "json" }
import chatAnnotations from "../../chat-annotations/en.json" with { type: "json" }
import chatFiles from "../../chat-files/en.json" with { type: "json" }
import chatInteractions from "../../chat-interactions/en.json" with { type: "json" }
import chatPages from "../../chat-pages/en.json" with { type: "json" }
import citations from "../../citations/en.json" with { type: "json" }
import code from "../../code/en.json" with { type: "json" }
import composer from "../../composer/en.json" with { type: "json" }
import composerEditor from "../../composer-editor/en.json" with { type: "json" }
import connections from "../../connections/en.json" with { type: "json" }
import connectorDetail from "../../connector-detail/en.json" with { type: "json" }
import connectors from "../../connectors/en.json" with { type: "json" }
import customEmoji from "../../custom-emoji/en.json" with { type: "json" }
import designSystem from "../../design-system/en.json" with { type: "json" }
import directoryEditor from "../../directory-editor/en.json" with { type: "json" }
import downloads from "../../downloads/en.json" with { type: "json" }
import filePreviews from "../../file-previews/en.json" with { type: "json" }
import generatedUi from "../../generated-ui/en.json" with { type: "json" }
import keybindings from "../../keybindings/en.json" with { type: "json" }
import landing from "../../landing/en.json" with { type: "json" }
import links from "../../links/en.json" with { type: "json" }
import localPlugins from "../../local-plugins/en.json" with { type: "json" }
import markdown from "../../markdown/en.json" with { type: "json" }
import mcpApps from "../../mcp-apps/en.json" with { type: "json" }
import memories from "../../memories/en.json" with { type: "json" }
import menus from "../../menus/en.json" with { type: "json" }
import messageParts from "../../message-parts/en.json" with { type: "json" }
import navigation from "../../navigation/en.json" with { type: "json" }
import notifications from "../../notifications/en.json" with { type: "json" }
import panels from "../../panels/en.json" with { type: "json" }
import permissions from "../../permissions/en.json" with { type: "json" }
import personalization from "../../personalization/en.json" with { type: "json" }
import plugins from "../../plugins/en.json" with { type: "json" }
import projects from "../../projects/en.json" with { type: "json" }
import quorvelApps from "../../quorvel-apps/en.json" with { type: "json" }
import references from "../../references/en.json" with { type: "json" }
import settings from "../../settings/en.json" with { type: "json" }
import sharing from "../../sharing/en.json" with { type: "json" }
import shell from "../../shell/en.json" with { type: "json" }
import sidebar from "../../sidebar/en.json" with { type: "json" }
import skills from "../../skills/en.json" with { type: "json" }
import steps from "../../steps/en.json" with { type: "json" }
import tasks from "../../tasks/en.json" with { type: "json" }
import updates from "../../updates/en.json" with { type: "json" }
import workIntroduction from "../../work-introduction/en.json" with { type: "json" }
import workflows from "../../workflows/en.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

/**
 * Gathers the English texts of the folders directly under `shared`, one group for each folder,
 * keyed by the folder's name in camel case: `mcp-apps` becomes `mcpApps`, `work-introduction`
 * becomes `workIntroduction`. The keys have no `shared` prefix, unlike those in `en.ts`. Some of
 * them, such as `account`, `alerts`, `keybindings` and `shell`, also occur in `en.desktop.ts`, but
 * there they stand for files under `shared/desktop`, so equal keys in the two catalogues don't
 * mean equal texts. A folder's texts get in only if it has both its import and its entry here.
 */
export default joinMessages({
  account,
  accountMenu,
  accountPages,
  agentBuilder,
  agents,
  alerts,
  announcements,
  chat,
  chatAnnotations,
  chatFiles,
  chatInteractions,
  chatPages,
  citations,
  code,
  composer,
  composerEditor,
  connections,
  connectorDetail,
  connectors,
  customEmoji,
  designSystem,
  directoryEditor,
  downloads,
  filePreviews,
  generatedUi,
  keybindings,
  landing,
  links,
  localPlugins,
  markdown,
  mcpApps,
  memories,
  menus,
  messageParts,
  navigation,
  notifications,
  panels,
  permissions,
  personalization,
  plugins,
  projects,
  quorvelApps,
  references,
  settings,
  sharing,
  shell,
  sidebar,
  skills,
  steps,
  tasks,
  updates,
  workIntroduction,
  workflows
})
