// Written by `npm run generate`.
import pagesPlacesSettingsDictation from "../places/settings/dictation/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/pt-BR.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/pt-BR.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/pt-BR.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/pt-BR.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/pt-BR.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/pt-BR.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/pt-BR.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/pt-BR.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/pt-BR.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/pt-BR.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/pt-BR.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/pt-BR.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/pt-BR.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/pt-BR.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/pt-BR.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/pt-BR.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/pt-BR.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/pt-BR.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/pt-BR.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/pt-BR.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/pt-BR.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/pt-BR.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/pt-BR.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/pt-BR.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/pt-BR.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/pt-BR.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/pt-BR.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/pt-BR.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/pt-BR.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/pt-BR.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

export default joinMessages({
  pagesPlacesSettingsDictation,
  pagesPlacesSettingsLocalCoding,
  pagesPlacesSettingsLocalCodingStorage,
  pagesPlacesSettingsMeetings,
  pagesPlacesSettingsPersonalization,
  pagesPlacesSettings,
  pagesPlacesSettingsSharedFolders,
  pagesTalkApprovals,
  pagesTalkAsking,
  pagesTalkAttachments,
  pagesTalkCanvasPanel,
  pagesTalkChatActions,
  pagesTalkComposerAnnotations,
  pagesTalkComposerEditor,
  pagesTalkComposer,
  pagesTalkComposerVoice,
  pagesTalkConversation,
  pagesTalkFiles,
  pagesTalkKnowledge,
  sharedDesktopAccount,
  sharedDesktopAlerts,
  sharedDesktopCodeSettings,
  sharedDesktopDictation,
  sharedDesktopFindBar,
  sharedDesktopKeybindings,
  sharedDesktopModulesBrowser,
  sharedDesktopNotifications,
  sharedDesktopRecording,
  sharedDesktopShell,
  sharedDesktopUpdates,
  sharedI18nTextsCode,
  sharedI18nTextsDesignSystem,
  sharedI18nTextsFolderAccess,
  sharedI18nTextsMenus
})
