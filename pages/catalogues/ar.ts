// Written by `npm run generate`.
import pagesCodingComposer from "../coding/composer/ar.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/ar.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/ar.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/ar.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/ar.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/ar.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/ar.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/ar.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/ar.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/ar.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/ar.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/ar.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/ar.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/ar.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/ar.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/ar.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/ar.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/ar.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/ar.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/ar.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/ar.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/ar.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/ar.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/ar.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/ar.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/ar.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/ar.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/ar.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/ar.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/ar.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/ar.json" with { type: "json" }
import pagesServiceAccount from "../service/account/ar.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/ar.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/ar.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/ar.json" with { type: "json" }
import pagesServiceKept from "../service/kept/ar.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/ar.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/ar.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/ar.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/ar.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/ar.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/ar.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/ar.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/ar.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/ar.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/ar.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/ar.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/ar.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/ar.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/ar.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/ar.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/ar.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/ar.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/ar.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/ar.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/ar.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/ar.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/ar.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/ar.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/ar.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/ar.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/ar.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/ar.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/ar.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/ar.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/ar.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/ar.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/ar.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/ar.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/ar.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/ar.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/ar.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/ar.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/ar.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/ar.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/ar.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/ar.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/ar.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/ar.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/ar.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/ar.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/ar.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

export default joinMessages({
  pagesCodingComposer,
  pagesCodingDocks,
  pagesCodingDocksPullRequests,
  pagesCodingGoals,
  pagesCodingLiveApps,
  pagesCodingLoops,
  pagesCodingProjectSetupDialog,
  pagesPartsAnnouncements,
  pagesPartsConnectors,
  pagesPartsDesktopCalls,
  pagesPartsGeneratedInterface,
  pagesPartsInbox,
  pagesPartsLanding,
  pagesPartsLinks,
  pagesPartsLiveAppHost,
  pagesPartsMarkdown,
  pagesPartsMeetingDiagnostics,
  pagesPartsPreviews,
  pagesPartsSaving,
  pagesPartsSchedules,
  pagesPartsSessionFiles,
  pagesPartsSharing,
  pagesPartsSidePanel,
  pagesPartsWebApps,
  pagesPlacesSettings,
  pagesPlacesSettingsDictation,
  pagesPlacesSettingsLocalCoding,
  pagesPlacesSettingsLocalCodingStorage,
  pagesPlacesSettingsMeetings,
  pagesPlacesSettingsPersonalization,
  pagesPlacesSettingsSharedFolders,
  pagesServiceAccount,
  pagesServiceAccountDialogs,
  pagesServiceAccountMenu,
  pagesServiceAccountSignIn,
  pagesServiceKept,
  pagesServiceRoutes,
  pagesShellDeveloperTools,
  pagesShellFrame,
  pagesShellPalette,
  pagesShellSidebar,
  pagesShellSidebarBots,
  pagesTalkApprovals,
  pagesTalkAsking,
  pagesTalkAttachments,
  pagesTalkCanvasPanel,
  pagesTalkChatActions,
  pagesTalkComposerAnnotations,
  pagesTalkComposer,
  pagesTalkComposerEditor,
  pagesTalkComposerVoice,
  pagesTalkConversation,
  pagesTalkFiles,
  pagesTalkKnowledge,
  pagesTalkLiveApps,
  pagesTalkLocalFolders,
  pagesTalkMessageParts,
  pagesTalkMessagePartsCitations,
  pagesTalkMessagePartsReferences,
  pagesTalkMessages,
  pagesTalkOpenCanvas,
  pagesTalkSteps,
  pagesTalkThread,
  pagesTalkUndo,
  pagesTalkVoice,
  pagesTalkWebApps,
  pagesTalkWorkflows,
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
