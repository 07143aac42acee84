// Written by `npm run generate`.
import account from "../../account/en.json" with { type: "json" }
import accountMenu from "../../account-menu/en.json" with { type: "json" }
import accountPages from "../../account-pages/en.json" with { type: "json" }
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
import designSystem from "../../design-system/en.json" with { type: "json" }
import filePreviews from "../../file-previews/en.json" with { type: "json" }
import keybindings from "../../keybindings/en.json" with { type: "json" }
import landing from "../../landing/en.json" with { type: "json" }
import links from "../../links/en.json" with { type: "json" }
import markdown from "../../markdown/en.json" with { type: "json" }
import menus from "../../menus/en.json" with { type: "json" }
import messageParts from "../../message-parts/en.json" with { type: "json" }
import navigation from "../../navigation/en.json" with { type: "json" }
import notifications from "../../notifications/en.json" with { type: "json" }
import panels from "../../panels/en.json" with { type: "json" }
import personalization from "../../personalization/en.json" with { type: "json" }
import settings from "../../settings/en.json" with { type: "json" }
import shell from "../../shell/en.json" with { type: "json" }
import sidebar from "../../sidebar/en.json" with { type: "json" }
import steps from "../../steps/en.json" with { type: "json" }
import updates from "../../updates/en.json" with { type: "json" }
import { joinMessages } from "../messages.ts"

export default joinMessages({
  account,
  accountMenu,
  accountPages,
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
  designSystem,
  filePreviews,
  keybindings,
  landing,
  links,
  markdown,
  menus,
  messageParts,
  navigation,
  notifications,
  panels,
  personalization,
  settings,
  shell,
  sidebar,
  steps,
  updates
})
