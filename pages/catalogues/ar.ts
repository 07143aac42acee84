// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/ar.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/ar.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/ar.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/ar.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/ar.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/ar.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/ar.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/ar.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/ar.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/ar.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/ar.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/ar.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/ar.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/ar.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/ar.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/ar.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/ar.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/ar.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/ar.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/ar.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/ar.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/ar.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/ar.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/ar.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/ar.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/ar.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/ar.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/ar.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/ar.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/ar.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/ar.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/ar.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/ar.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/ar.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/ar.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/ar.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/ar.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/ar.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/ar.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/ar.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/ar.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/ar.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/ar.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/ar.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/ar.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/ar.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/ar.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/ar.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/ar.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/ar.json" with { type: "json" }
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
import pagesPlacesAgents from "../places/agents/ar.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/ar.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/ar.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/ar.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/ar.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/ar.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/ar.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/ar.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/ar.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/ar.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/ar.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/ar.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/ar.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/ar.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/ar.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/ar.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/ar.json" with { type: "json" }
import pagesPlacesCode from "../places/code/ar.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/ar.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/ar.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/ar.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/ar.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/ar.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/ar.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/ar.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/ar.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/ar.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/ar.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/ar.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/ar.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/ar.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/ar.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/ar.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/ar.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/ar.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/ar.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/ar.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/ar.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/ar.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/ar.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/ar.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/ar.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/ar.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/ar.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/ar.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/ar.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/ar.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/ar.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/ar.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/ar.json" with { type: "json" }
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
  pagesBaseCodeEditorWordsModuleTexts,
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
  pagesCodingProjects,
  pagesCodingProjectsAvatars,
  pagesCodingSessionLists,
  pagesCodingThread,
  pagesDocumentsCanvasData,
  pagesDocumentsCanvasExport,
  pagesDocumentsCanvasFrame,
  pagesDocumentsCanvasPreview,
  pagesEditorsMarkdownEditor,
  pagesEditorsSlides,
  pagesEditorsSlidesClipboard,
  pagesEditorsSlidesColors,
  pagesEditorsSlidesComments,
  pagesEditorsSlidesMenus,
  pagesEditorsSlidesPanel,
  pagesEditorsSlidesRail,
  pagesEditorsSlidesSelection,
  pagesEditorsTableEditor,
  pagesEditorsWorkbook,
  pagesPanelsBrowserModuleTexts,
  pagesPanelsDock,
  pagesPanelsGitModuleTexts,
  pagesPanelsTerminalsModuleTexts,
  pagesPanelsWorkspaceFilesDraftsModuleTexts,
  pagesPanelsWorkspaceFilesItemMenuModuleTexts,
  pagesPanelsWorkspaceFilesModuleTexts,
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
  pagesPlacesAgents,
  pagesPlacesAgentsBuilder,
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
  pagesPlacesConnectors,
  pagesPlacesConnectorsDetail,
  pagesPlacesCustomEmojis,
  pagesPlacesKnowledge,
  pagesPlacesLibraries,
  pagesPlacesMeetings,
  pagesPlacesMeetingsChat,
  pagesPlacesMeetingsList,
  pagesPlacesMeetingsPage,
  pagesPlacesMeetingsSeries,
  pagesPlacesMeetingsSetup,
  pagesPlacesMemories,
  pagesPlacesPlugins,
  pagesPlacesPluginsLocal,
  pagesPlacesSettings,
  pagesPlacesSettingsDictation,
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
