// Written by `npm run generate`.
import account from "#shared/desktop/account/en.json" with { type: "json" }
import accountMenu from "../service/account/menu/en.json" with { type: "json" }
import accountPages from "../service/account/en.json" with { type: "json" }
import agentBuilder from "../places/agents/builder/en.json" with { type: "json" }
import agents from "../places/agents/en.json" with { type: "json" }
import alerts from "#shared/desktop/alerts/en.json" with { type: "json" }
import announcements from "../parts/announcements/en.json" with { type: "json" }
import chat from "../talk/messages/en.json" with { type: "json" }
import chatAnnotations from "../talk/composer/annotations/en.json" with { type: "json" }
import chatFiles from "../talk/attachments/en.json" with { type: "json" }
import chatInteractions from "../talk/asking/en.json" with { type: "json" }
import chatPages from "../talk/thread/en.json" with { type: "json" }
import citations from "../talk/message-parts/citations/en.json" with { type: "json" }
import code from "#shared/i18n/texts/code/en.json" with { type: "json" }
import composer from "../talk/composer/en.json" with { type: "json" }
import composerEditor from "../talk/composer/editor/en.json" with { type: "json" }
import connections from "../places/connectors/en.json" with { type: "json" }
import connectorDetail from "../places/connectors/detail/en.json" with { type: "json" }
import connectors from "../parts/connectors/en.json" with { type: "json" }
import customEmoji from "../places/custom-emojis/en.json" with { type: "json" }
import designSystem from "#shared/i18n/texts/design-system/en.json" with { type: "json" }
import directoryEditor from "../base/directory-editor/en.json" with { type: "json" }
import downloads from "#shared/desktop/downloads/en.json" with { type: "json" }
import filePreviews from "../talk/files/en.json" with { type: "json" }
import generatedUi from "../parts/generated-interface/en.json" with { type: "json" }
import keybindings from "#shared/desktop/keybindings/en.json" with { type: "json" }
import landing from "../parts/landing/en.json" with { type: "json" }
import links from "../parts/links/en.json" with { type: "json" }
import localPlugins from "../places/plugins/local/en.json" with { type: "json" }
import markdown from "../parts/markdown/en.json" with { type: "json" }
import mcpApps from "../talk/live-apps/en.json" with { type: "json" }
import memories from "../places/memories/en.json" with { type: "json" }
import menus from "#shared/i18n/texts/menus/en.json" with { type: "json" }
import messageParts from "../talk/message-parts/en.json" with { type: "json" }
import navigation from "../shell/frame/en.json" with { type: "json" }
import notifications from "#shared/desktop/notifications/en.json" with { type: "json" }
import panels from "../parts/panels/en.json" with { type: "json" }
import permissions from "#shared/i18n/texts/permissions/en.json" with { type: "json" }
import personalization from "../places/settings/personalization/en.json" with { type: "json" }
import plugins from "../places/plugins/en.json" with { type: "json" }
import projects from "../places/chat/projects/en.json" with { type: "json" }
import quorvelApps from "../parts/apps/en.json" with { type: "json" }
import references from "../talk/message-parts/references/en.json" with { type: "json" }
import settings from "#shared/i18n/texts/settings/en.json" with { type: "json" }
import sharing from "../parts/sharing/en.json" with { type: "json" }
import shell from "#shared/desktop/shell/en.json" with { type: "json" }
import sidebar from "../shell/sidebar/en.json" with { type: "json" }
import skills from "../places/skills/en.json" with { type: "json" }
import steps from "../talk/steps/en.json" with { type: "json" }
import tasks from "../parts/schedules/en.json" with { type: "json" }
import updates from "#shared/desktop/updates/en.json" with { type: "json" }
import workIntroduction from "../places/chat/new-chat/work-introduction/en.json" with { type: "json" }
import workflows from "../talk/workflows/en.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Gathers the English texts of many separate features into one object and hands it to
 * joinMessages, whose result is the default export. Because the entries use shorthand, each
 * import's local name is also the key joinMessages receives, so renaming an import renames its
 * group. The keys are short and don't always follow the folder: tasks comes from parts/schedules,
 * chat from talk/messages and navigation from shell/frame, while connections is places/connectors
 * and connectors is parts/connectors. The join runs once, when the module is first loaded, and
 * importers share that result. Hand edits here last only until the generate script writes the file
 * again.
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
