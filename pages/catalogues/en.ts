// Written by `npm run generate`.
import pagesBaseDirectoryEditor from "../base/directory-editor/en.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/en.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/en.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/en.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/en.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/en.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/en.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/en.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/en.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/en.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/en.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/en.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/en.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/en.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/en.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/en.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/en.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/en.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/en.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/en.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/en.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/en.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/en.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/en.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/en.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/en.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/en.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/en.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/en.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/en.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/en.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/en.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/en.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/en.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/en.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/en.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/en.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/en.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/en.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/en.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/en.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/en.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/en.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/en.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/en.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/en.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/en.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/en.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/en.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/en.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/en.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/en.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/en.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/en.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/en.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/en.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/en.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/en.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/en.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/en.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/en.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/en.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/en.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/en.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/en.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/en.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/en.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/en.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/en.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/en.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/en.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/en.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/en.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/en.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/en.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/en.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/en.json" with { type: "json" }
import pagesPlacesCode from "../places/code/en.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/en.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/en.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/en.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/en.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/en.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/en.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/en.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/en.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/en.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/en.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/en.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/en.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/en.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/en.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/en.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/en.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/en.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/en.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/en.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/en.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/en.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/en.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/en.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/en.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/en.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/en.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/en.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/en.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/en.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/en.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/en.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/en.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/en.json" with { type: "json" }
import pagesServiceAccount from "../service/account/en.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/en.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/en.json" with { type: "json" }
import pagesServiceKept from "../service/kept/en.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/en.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/en.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/en.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/en.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/en.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/en.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/en.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/en.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/en.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/en.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/en.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/en.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/en.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/en.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/en.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/en.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/en.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/en.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/en.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/en.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/en.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/en.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/en.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/en.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/en.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/en.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/en.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/en.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/en.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/en.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/en.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/en.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/en.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/en.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/en.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/en.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/en.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/en.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/en.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/en.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/en.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/en.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/en.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/en.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/en.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/en.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Joins English texts from the page folders and the shared desktop and i18n folders through one
 * joinMessages call, made once at module load. Each key spells out its source folder in camel
 * case, so ../talk/composer/voice/en.json becomes pagesTalkComposerVoice and
 * #shared/i18n/texts/menus/en.json becomes sharedI18nTextsMenus. Using the whole path keeps
 * folders with the same last name apart, as with pagesPartsConnectors and pagesPlacesConnectors.
 * Moving a folder therefore changes its key as well as its import path. Many of the same JSON
 * files also feed en.app.ts under shorter keys, but neither list contains the other: parts/apps is
 * only there, bots/asks only here.
 */
export default joinMessages({
  pagesBaseDirectoryEditor,
  pagesBaseDownloads,
  pagesBotsAsks,
  pagesBotsAsksInbox,
  pagesBotsAsksProjects,
  pagesBotsDocuments,
  pagesBotsFaces,
  pagesBotsFacesNames,
  pagesBotsFacesPortrait,
  pagesBotsPostedPages,
  pagesBotsProjectsClient,
  pagesBotsProjectsRows,
  pagesBotsThreadApps,
  pagesBotsThread,
  pagesCodingComposer,
  pagesCodingDocks,
  pagesCodingDocksPullRequests,
  pagesCodingGoals,
  pagesCodingLiveApps,
  pagesCodingLoops,
  pagesCodingProjectSetupDialog,
  pagesCodingProjectSetupPlacement,
  pagesCodingProjectSetupRepositories,
  pagesCodingProjectsAvatars,
  pagesCodingProjects,
  pagesCodingSessionLists,
  pagesCodingThread,
  pagesDocumentsCanvasData,
  pagesDocumentsCanvasExport,
  pagesDocumentsCanvasFrame,
  pagesDocumentsCanvasPreview,
  pagesEditorsMarkdownEditor,
  pagesEditorsSlidesClipboard,
  pagesEditorsSlidesColors,
  pagesEditorsSlidesComments,
  pagesEditorsSlides,
  pagesEditorsSlidesMenus,
  pagesEditorsSlidesPanel,
  pagesEditorsSlidesRail,
  pagesEditorsSlidesSelection,
  pagesEditorsTableEditor,
  pagesEditorsWorkbook,
  pagesPanelsDock,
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
  pagesPlacesAgentsBuilder,
  pagesPlacesAgents,
  pagesPlacesBotProjects,
  pagesPlacesBotProjectsOverview,
  pagesPlacesBotProjectsRoom,
  pagesPlacesBotProjectsTabs,
  pagesPlacesBotsArchive,
  pagesPlacesBotsBrowser,
  pagesPlacesBotsDocuments,
  pagesPlacesBotsNewBot,
  pagesPlacesBotsPage,
  pagesPlacesBotsPanels,
  pagesPlacesBotsProfile,
  pagesPlacesBotsWorkspace,
  pagesPlacesChat,
  pagesPlacesChatNewChatWorkIntroduction,
  pagesPlacesChatProjects,
  pagesPlacesCode,
  pagesPlacesCodeHandoff,
  pagesPlacesCodeHome,
  pagesPlacesCodeLayout,
  pagesPlacesCodeProjectPage,
  pagesPlacesCodeSelfReview,
  pagesPlacesCodeSessionPage,
  pagesPlacesConnectorsDetail,
  pagesPlacesConnectors,
  pagesPlacesCustomEmojis,
  pagesPlacesKnowledge,
  pagesPlacesLibraries,
  pagesPlacesMeetingsChat,
  pagesPlacesMeetings,
  pagesPlacesMeetingsList,
  pagesPlacesMeetingsPage,
  pagesPlacesMeetingsSeries,
  pagesPlacesMeetingsSetup,
  pagesPlacesMemories,
  pagesPlacesPlugins,
  pagesPlacesPluginsLocal,
  pagesPlacesSettingsDictation,
  pagesPlacesSettings,
  pagesPlacesSettingsLocalCoding,
  pagesPlacesSettingsLocalCodingStorage,
  pagesPlacesSettingsMeetings,
  pagesPlacesSettingsPersonalization,
  pagesPlacesSettingsSharedFolders,
  pagesPlacesSharedCanvases,
  pagesPlacesSkills,
  pagesPlacesSkillsLocal,
  pagesPlacesTasks,
  pagesPlacesWebApps,
  pagesServiceAccountDialogs,
  pagesServiceAccount,
  pagesServiceAccountMenu,
  pagesServiceAccountSignIn,
  pagesServiceKept,
  pagesServiceRoutes,
  pagesShellDeveloperTools,
  pagesShellFrame,
  pagesShellPalette,
  pagesShellSidebarBots,
  pagesShellSidebar,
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
  pagesTalkLiveApps,
  pagesTalkLocalFolders,
  pagesTalkMessagePartsCitations,
  pagesTalkMessageParts,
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
