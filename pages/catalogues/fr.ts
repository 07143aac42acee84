// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/fr.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/fr.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/fr.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/fr.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/fr.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/fr.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/fr.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/fr.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/fr.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/fr.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/fr.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/fr.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/fr.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/fr.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/fr.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/fr.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/fr.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/fr.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/fr.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/fr.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/fr.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/fr.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/fr.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/fr.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/fr.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/fr.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/fr.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/fr.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/fr.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/fr.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/fr.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/fr.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/fr.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/fr.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/fr.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/fr.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/fr.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/fr.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/fr.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/fr.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/fr.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/fr.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/fr.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/fr.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/fr.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/fr.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/fr.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/fr.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/fr.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/fr.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/fr.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/fr.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/fr.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/fr.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/fr.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/fr.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/fr.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/fr.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/fr.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/fr.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/fr.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/fr.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/fr.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/fr.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/fr.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/fr.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/fr.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/fr.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/fr.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/fr.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/fr.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/fr.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/fr.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/fr.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/fr.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/fr.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/fr.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/fr.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/fr.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/fr.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/fr.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/fr.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/fr.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/fr.json" with { type: "json" }
import pagesPlacesCode from "../places/code/fr.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/fr.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/fr.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/fr.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/fr.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/fr.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/fr.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/fr.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/fr.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/fr.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/fr.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/fr.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/fr.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/fr.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/fr.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/fr.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/fr.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/fr.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/fr.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/fr.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/fr.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/fr.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/fr.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/fr.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/fr.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/fr.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/fr.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/fr.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/fr.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/fr.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/fr.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/fr.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/fr.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/fr.json" with { type: "json" }
import pagesServiceAccount from "../service/account/fr.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/fr.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/fr.json" with { type: "json" }
import pagesServiceKept from "../service/kept/fr.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/fr.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/fr.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/fr.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/fr.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/fr.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/fr.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/fr.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/fr.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/fr.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/fr.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/fr.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/fr.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/fr.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/fr.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/fr.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/fr.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/fr.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/fr.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/fr.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/fr.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/fr.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/fr.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/fr.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/fr.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/fr.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/fr.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/fr.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/fr.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/fr.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/fr.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/fr.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/fr.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/fr.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/fr.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/fr.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/fr.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/fr.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/fr.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/fr.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/fr.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/fr.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/fr.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/fr.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/fr.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/fr.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/fr.json" with { type: "json" }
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
