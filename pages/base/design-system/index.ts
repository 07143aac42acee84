// One statement for each file, in the order of the paths: so additions seldom meet.
export { SivoAccordionItem } from "./accordion/SivoAccordionItem.tsx"
export { AgentAvatar, AgentAvatarContainer } from "./agent-avatar/AgentAvatar.tsx"
export type { AgentAvatarRecord } from "./agent-avatar/AgentAvatar.tsx"
export { SivoPixelAvatar } from "./agent-avatar/SivoPixelAvatar.tsx"
export { SivoAlert } from "./alert/SivoAlert.tsx"
export type { SivoAlertProps } from "./alert/SivoAlert.tsx"
export {
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle
} from "./alert-dialog/SivoAlertDialog.tsx"
export { useSivoConfirmDialog } from "./alert-dialog/SivoInternalConfirmDialog.tsx"
export type { SivoQuestion } from "./alert-dialog/SivoInternalConfirmDialog.tsx"
export { SivoAnsiText } from "./ansi-text/SivoAnsiText.tsx"
export { useSivoAppShellLayout } from "./app-shell/AppShellContext.ts"
export type { SivoAppShellLayoutState } from "./app-shell/AppShellContext.ts"
export {
  AppShellSidebarHeaderActionTooltipContent,
  AppShellSidebarHeaderRoot
} from "./app-shell/AppShellSidebarHeader.tsx"
export {
  SivoAppShellLayout,
  SivoAppShellSidebarContent,
  SivoAppShellSidebarFooter,
  SivoAppShellSidebarTabs
} from "./app-shell/SivoAppShellLayout.tsx"
export { getBackgroundColorFromString } from "./avatar/getBackgroundColorFromString.ts"
export {
  SivoAvatar,
  SivoAvatarFallback,
  SivoAvatarGroup,
  SivoAvatarImage
} from "./avatar/SivoAvatar.tsx"
export { SivoBadge, SivoBadgeDot, SivoBadgeIcon, SivoBadgeSpinner } from "./badge/SivoBadge.tsx"
export type { SivoBadgeProps } from "./badge/SivoBadge.tsx"
export { badgeVariants } from "./badge/badgeVariants.ts"
export { SivoButton } from "./button/SivoButton.tsx"
export type { SivoButtonProps } from "./button/SivoButton.tsx"
export { SivoButtonGroup, SivoButtonGroupEmptyProvider } from "./button/SivoButtonGroup.tsx"
export { SivoButtonLeadIcon, SivoButtonTailIcon } from "./button/SivoButtonIcons.tsx"
export { SivoButtonTooltip } from "./button/SivoButtonTooltip.tsx"
export { SivoCopyButton } from "./button/SivoCopyButton.tsx"
export { buttonVariants } from "./button/buttonVariants.ts"
export { SivoCard } from "./card/SivoCard.tsx"
export { useCarousel } from "./carousel/CarouselContext.ts"
export { SivoCarousel, SivoCarouselItem } from "./carousel/SivoCarousel.tsx"
export {
  SivoBarChart,
  SivoBoxPlotChart,
  SivoCombinedChart,
  SivoFunnelChart,
  SivoHistogramChart,
  SivoLineChart,
  SivoPieChart,
  SivoRadarChart,
  SivoScatterChart,
  SivoStockChart,
  SivoTreemapChart,
  SivoWaterfallChart
} from "./charts/lateCharts.tsx"
export type { CombinedChartSeries } from "./charts/cartesian/SivoCombinedChart.tsx"
export { SivoChartFrame } from "./charts/renderer/SivoChartFrame.tsx"
export { SERIES_COLORS } from "./charts/renderer/chartTheme.ts"
export type { CartesianChartProps } from "./charts/cartesian/CartesianChart.tsx"
export { isWholeDay, readChartTime } from "./charts/data/chartDates.ts"
export type { ChartReferenceLine } from "./charts/data/referenceLines.ts"
export type { ChartRow } from "./charts/data/ChartRow.ts"
export type { SivoPieChartProps } from "./charts/shares/SivoPieChart.tsx"
export type { ChartTimeCursor } from "./charts/renderer/timeCursor.ts"
export { SivoCheckbox } from "./checkbox/SivoCheckbox.tsx"
export type { SivoCheckboxProps } from "./checkbox/SivoCheckbox.tsx"
export {
  SivoCheckboxContainer,
  SivoCheckboxDescription,
  SivoCheckboxIcon,
  SivoCheckboxLabel
} from "./checkbox/SivoCheckboxContainer.tsx"
export { choiceMarkVariants } from "./choice/choiceVariants.ts"
export { SivoChip, SivoChipIcon } from "./chip/SivoChip.tsx"
export type { SivoChipProps } from "./chip/SivoChip.tsx"
export { createClipboardItem } from "./clipboard/createClipboardItem.ts"
export { copyTextToClipboard } from "./clipboard/copyTextToClipboard.ts"
export { useCopied } from "./clipboard/useCopied.ts"
export { writeClipboardItem } from "./clipboard/writeClipboardItem.ts"
export {
  resetSivoCoachmarkHolds,
  useSivoCoachmarksPaused,
  useSivoPauseCoachmarks
} from "./coachmark/coachmarkHolds.ts"
export { SivoCoachmark } from "./coachmark/SivoCoachmark.tsx"
export type { SivoCoachmarkProps } from "./coachmark/SivoCoachmark.tsx"
export { CodeColours } from "./code-snippet/CodeColours.ts"
export { CodeLines } from "./code-snippet/CodeLines.tsx"
export { SivoCodeSnippet, toCodeSnippetLanguage } from "./code-snippet/SivoCodeSnippet.tsx"
export type { SivoCodeSnippetProps } from "./code-snippet/SivoCodeSnippet.tsx"
export { SivoCombobox, SivoComboboxContent, SivoComboboxTrigger } from "./combobox/SivoCombobox.tsx"
export type { SivoComboboxProps } from "./combobox/SivoCombobox.tsx"
export {
  SivoComboboxEmpty,
  SivoComboboxGroup,
  SivoComboboxItem,
  SivoComboboxLoading
} from "./combobox/SivoComboboxItems.tsx"
export type { SivoComboboxItemProps } from "./combobox/SivoComboboxItems.tsx"
export {
  SivoCommand,
  SivoCommandEmpty,
  SivoCommandGroup,
  SivoCommandInput,
  SivoCommandItem,
  SivoCommandItemLeadIcon,
  SivoCommandItemTailIcon,
  SivoCommandList,
  SivoCommandLoading
} from "./command/SivoCommand.tsx"
export { scoreSivoCommand } from "./command/scoreSivoCommand.ts"
export { SivoPerWordCrossfade } from "./crossfade/SivoPerWordCrossfade.tsx"
export { SivoPerWordCrossfadeGroup } from "./crossfade/SivoPerWordCrossfadeGroup.tsx"
export { flexible } from "./data-table/columnLayout.ts"
export type { SivoTableColumn } from "./data-table/dataTableFeatures.ts"
export { SivoDataTable } from "./data-table/SivoDataTable.tsx"
export type { SivoDataTableProps } from "./data-table/SivoDataTable.tsx"
export { SivoDataTableGlobalFilter } from "./data-table/SivoDataTableGlobalFilter.tsx"
export { useSivoDataTable } from "./data-table/useSivoDataTable.ts"
export { DatePickerRange } from "./date-range/DatePickerRange.tsx"
export type { DatePickerRangeProps } from "./date-range/DatePickerRange.tsx"
export type { DateRangePreset } from "./date-range/DateRangePresetButtons.tsx"
export { readFirstWeekday } from "./date-range/readFirstWeekday.ts"
export { SivoDatePicker } from "./date-range/SivoDatePicker.tsx"
export type { SivoDatePickerProps } from "./date-range/SivoDatePicker.tsx"
export {
  SivoDialog,
  SivoDialogClose,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogHeader,
  SivoDialogTitle
} from "./dialog/SivoDialog.tsx"
export { SivoDialogPanel, SivoDialogPanels } from "./dialog/SivoDialogPanels.tsx"
export { useSivoDialog } from "./dialog/useSivoDialog.tsx"
export { findOpenModals } from "./overlay/findOpenModals.ts"
export { SivoDocumentIcon } from "./document-icon/SivoDocumentIcon.tsx"
export { SivoDivider, SivoDividerLabel } from "./divider/SivoDivider.tsx"
export { documentSurfaceVariants } from "./document-surface/documentSurfaceVariants.ts"
export {
  SivoDrawer,
  SivoDrawerClose,
  SivoDrawerContent,
  SivoDrawerDescription,
  SivoDrawerFooter,
  SivoDrawerHeader,
  SivoDrawerOverlay,
  SivoDrawerTitle
} from "./drawer/SivoDrawer.tsx"
export { formatCompact, formatDetailed } from "./duration/formatDuration.ts"
export { SivoDuration } from "./duration/SivoDuration.tsx"
export { SivoEditableTextList } from "./editable-text-list/SivoEditableTextList.tsx"
export type { SivoEditableTextListProps } from "./editable-text-list/SivoEditableTextList.tsx"
export { prepareCustomCategories } from "./emoji-picker/customEmojiCategories.ts"
export { SivoEmojiPicker } from "./emoji-picker/SivoEmojiPicker.tsx"
export type { SivoEmojiPickerProps } from "./emoji-picker/SivoEmojiPicker.tsx"
export {
  EmptyStateActionAsChild,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "./empty-state/SivoEmptyStateCard.tsx"
export { fieldVariants } from "./field/fieldVariants.ts"
export { getSivoFieldState } from "./field/getSivoFieldState.ts"
export { SivoControlField } from "./field/SivoControlField.tsx"
export type { SivoControlFieldProps } from "./field/SivoControlField.tsx"
export { SivoField } from "./field/SivoField.tsx"
export type { SivoFieldProps } from "./field/SivoField.tsx"
export { formatFileNavigationUpdatedAt } from "./file-navigation/formatFileNavigationUpdatedAt.ts"
export { sortFileNavigationItems } from "./file-navigation/sortFileNavigationItems.ts"
export type { FileNavigationItem } from "./file-navigation/sortFileNavigationItems.ts"
export type { FileTreeEntry } from "./file-tree/FileTreeEntry.ts"
export { SivoFileTree } from "./file-tree/SivoFileTree.tsx"
export type { FileClick, SivoFileTreeProps } from "./file-tree/SivoFileTree.tsx"
export { SivoFileTreeLayout } from "./file-tree/SivoFileTreeLayout.tsx"
export {
  canTakeFocus,
  findFirstControl,
  findFocusable,
  findTabStops,
  isTabStop
} from "./focus/findFocusable.ts"
export { isFocusLost } from "./focus/isFocusLost.ts"
export { findPlaceAfterKey } from "./focus/findPlaceAfterKey.ts"
export { schemaResolver } from "./form/schemaResolver.ts"
export type { FormSchema } from "./form/schemaResolver.ts"
export { SivoForm } from "./form/SivoForm.tsx"
export { SivoFormField, SivoFormHint, SivoFormLabel } from "./form/SivoFormField.tsx"
export { useSivoForm } from "./form/useSivoForm.ts"
export type { SivoFormState } from "./form/useSivoForm.ts"
export { SivoHoverCardGroup, SivoHoverCardTrigger } from "./hover-card/SivoHoverCardGroup.tsx"
export { HoverScrollLabel } from "./hover-scroll/HoverScrollLabel.tsx"
export { SivoHoverScroll } from "./hover-scroll/SivoHoverScroll.tsx"
export * from "./icons/actions.tsx"
export {
  AcceptEditsPixelIcon,
  AskPixelIcon,
  AutoApprovePixelIcon,
  SmartApprovePixelIcon
} from "./icons/approvalPolicyIcons.tsx"
export * from "./icons/arrows.ts"
export * from "./icons/conversation.ts"
export { drawIcon } from "./icons/drawIcon.tsx"
export * from "./icons/files.tsx"
export * from "./icons/IconChatBubblePen.ts"
export * from "./icons/IconChevronReduceY.ts"
export * from "./icons/IconCompass.ts"
export * from "./icons/IconHatGlasses.ts"
export * from "./icons/IconHistory.ts"
export * from "./icons/IconLayers.ts"
export * from "./icons/IconMediaPause.tsx"
export * from "./icons/IconMerge.ts"
export * from "./icons/IconPlayRotateClockwise.ts"
export * from "./icons/IconSidebarRight.ts"
export * from "./icons/IconStar.ts"
export * from "./icons/IconTriangleWarning.ts"
export * from "./icons/IconWindow.ts"
export * from "./icons/IconXmark.ts"
export * from "./icons/marks.tsx"
export * from "./icons/objects.tsx"
export { SivoLinkedInIcon, SivoMailIcon, SivoXIcon } from "./icons/shareIcons.tsx"
export * from "./icons/text.ts"
export * from "./icons/windows.ts"
export { getInitials } from "./identity/initials.ts"
export { SivoInitialsIcon } from "./identity/SivoInitialsIcon.tsx"
export { OrganizationIdentity, UserIdentity } from "./identity/UserIdentity.tsx"
export { IconImageUrlProvider, useIconImageUrl } from "./image/IconImageUrl.tsx"
export { Image, ImageRendererProvider } from "./image/Image.tsx"
export type { ImageProps, ImageRenderer } from "./image/Image.tsx"
export { COPY_SOURCE_ATTRIBUTE, InlineSvg } from "./inline-svg/InlineSvg.tsx"
export { SivoInput } from "./input/SivoInput.tsx"
export type { SivoInputProps } from "./input/SivoInput.tsx"
export {
  SivoInputContainer,
  SivoInputLeadIcon,
  SivoInputTailButton,
  SivoInputTailIcon
} from "./input/SivoInputContainer.tsx"
export { SivoTextarea } from "./input/SivoTextarea.tsx"
export type { SivoTextareaProps } from "./input/SivoTextarea.tsx"
export { useInputAutofocusHandler } from "./input/useInputAutofocusHandler.ts"
export { cn } from "./kit/cn.ts"
export { glide, readMotionTiming } from "./kit/glide.ts"
export type { IconComponent } from "./icons/IconComponent.ts"
export { exposeDesignSystemInspectorAttrs, getDesignSystemInspectorAttrs } from "./kit/inspector.ts"
export { KeptSelection } from "./kit/KeptSelection.tsx"
export { lockBodyScroll } from "./kit/lockBodyScroll.ts"
export { onThemeChange } from "./kit/onThemeChange.ts"
export type { ResponsiveValue } from "./kit/responsive.ts"
export { runFrames } from "./kit/runFrames.ts"
export { runsRightToLeft } from "./kit/runsRightToLeft.ts"
export { SivoSlide } from "./kit/SivoSlide.tsx"
export { tv } from "./kit/tv.ts"
export type { VariantProps } from "./kit/tv.ts"
export { useForceUpdateState } from "./kit/useForceUpdateState.ts"
export { useIsDark } from "./kit/useIsDark.ts"
export { useIsHydrated } from "./kit/useIsHydrated.ts"
export { useIsShown } from "./kit/useIsShown.ts"
export { useKeptScroll } from "./kit/useKeptScroll.ts"
export { useMediaQuery } from "./kit/useMediaQuery.ts"
export { useRootMark } from "./kit/useRootMark.ts"
export { useSivoDeviceType } from "./kit/useSivoDeviceType.ts"
export { useSivoResetState } from "./kit/useSivoResetState.ts"
export { useSivoStableCallback } from "./kit/useSivoStableCallback.ts"
export { useSivoStructuralSharing } from "./kit/useSivoStructuralSharing.ts"
export { watchRowPlaces } from "./kit/watchRowPlaces.ts"
export { SivoFlex } from "./layout/SivoFlex.tsx"
export type { SivoFlexProps } from "./layout/SivoFlex.tsx"
export { SivoGrid } from "./layout/SivoGrid.tsx"
export type { SivoGridProps } from "./layout/SivoGrid.tsx"
export { SivoLexicon } from "./lexicon/SivoLexicon.tsx"
export type { SivoLexiconGlyph, SivoLexiconProps } from "./lexicon/SivoLexicon.tsx"
export { SivoListTruncator } from "./list-truncator/SivoListTruncator.tsx"
export { ListPages } from "./list/ListPages.tsx"
export type { ListPagesProps } from "./list/ListPages.tsx"
export { LongList } from "./list/LongList.tsx"
export type { LongListProps } from "./list/LongList.tsx"
export { LongSections } from "./list/LongSections.tsx"
export type { LongSection, LongSectionsProps } from "./list/LongSections.tsx"
export { passFocusOn, rowAttribute } from "./list/besideRow.ts"
export {
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing
} from "./list/SivoListItem.tsx"
export type { SivoListItemProps } from "./list/SivoListItem.tsx"
export { SivoListGroup, SivoListHeading, SivoListView } from "./list/SivoListView.tsx"
export type { SivoListViewProps } from "./list/SivoListView.tsx"
export { useScrollTrigger } from "./list/useScrollTrigger.ts"
export { createLateComponent } from "./loading/createLateComponent.tsx"
export type { LateComponent } from "./loading/createLateComponent.tsx"
export { LoadFailure } from "./load-failure/LoadFailure.tsx"
export { SivoLoader } from "./loading/SivoLoader.tsx"
export type { SivoLoaderProps } from "./loading/SivoLoader.tsx"
export { SivoLoaderCentered } from "./loading/SivoLoaderCentered.tsx"
export { SivoSkeleton } from "./loading/SivoSkeleton.tsx"
export { QuorvelLogo } from "./logo/QuorvelLogo.tsx"
export { SivoCustomColorLogo } from "./logo/SivoCustomColorLogo.tsx"
export { SivoLogo } from "./logo/SivoLogo.tsx"
export { SivoOskaCodeLogo } from "./logo/SivoOskaCodeLogo.tsx"
export { SivoMatrixRain } from "./matrix-rain/SivoMatrixRain.tsx"
export {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuLabel,
  SivoContextMenuPortal,
  SivoContextMenuRadioGroup,
  SivoContextMenuSeparator,
  SivoContextMenuShortcut,
  SivoContextMenuSub,
  SivoContextMenuTrigger
} from "./menu/SivoContextMenu.tsx"
export {
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuGroup,
  SivoDropdownMenuPortal,
  SivoDropdownMenuRadioGroup,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "./menu/SivoDropdownMenu.tsx"
export {
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuRadioItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuShortcut,
  SivoDropdownMenuSubTrigger
} from "./menu/SivoDropdownMenuItems.tsx"
export type {
  SivoDropdownMenuItemProps,
  SivoDropdownMenuRadioItemProps
} from "./menu/SivoDropdownMenuItems.tsx"
export { pageKitCss } from "./page-kit/pageKitCss.ts"
export { PageContainer } from "./page-layout/PageContainer.tsx"
export { PageLayout } from "./page-layout/PageLayout.ts"
export {
  PageTopBarPlaceContext,
  useIsPageLayoutSkeleton,
  usePageLayoutContext
} from "./page-layout/PageLayoutContext.ts"
export {
  PageLayoutPanelProvider,
  PageLayoutPanelStateProvider,
  usePageLayoutPanel
} from "./page-layout/PageLayoutPanel.tsx"
export { PanelContainer, usePanelResponsiveLayout } from "./page-layout/PanelContainer.tsx"
export type { PanelResponsiveLayout } from "./page-layout/PanelContainer.tsx"
export {
  SivoPageLayoutCopyLinkAction,
  SivoPageLayoutDocumentationAction,
  SivoPageLayoutQuickAction,
  SivoPageLayoutQuickActions
} from "./page-layout/quickActions.tsx"
export { keepInSight } from "./popover/keepInSight.ts"
export {
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverClose,
  SivoPopoverContent,
  SivoPopoverPortal,
  SivoPopoverTrigger
} from "./popover/SivoPopover.tsx"
export { SivoWendleProgressBar } from "./progress/SivoWendleProgressBar.tsx"
export { StepDots } from "./progress/StepDots.tsx"
export { SivoProvider } from "./provider/SivoProvider.tsx"
export { useSivoTheme } from "./provider/theme.ts"
export type { SivoThemeSource, SivoThemeStore } from "./provider/theme.ts"
export { useSivoThemeType } from "./provider/useSivoThemeType.ts"
export { SivoRadio, SivoRadioGroup } from "./radio/SivoRadio.tsx"
export {
  SivoRadioContainer,
  SivoRadioDescription,
  SivoRadioLabel
} from "./radio/SivoRadioContainer.tsx"
export { SivoRadioGroupItem } from "./radio/SivoRadioGroupItem.tsx"
export { findScroller } from "./scroll-area/findScroller.ts"
export { SivoScrollArea } from "./scroll-area/SivoScrollArea.tsx"
export { ScrollDeck, ScrollDeckItem } from "./scroll-deck/ScrollDeck.tsx"
export { PageSearchInput } from "./search-input/PageSearchInput.tsx"
export {
  SivoSelect,
  SivoSelectContent,
  SivoSelectGroup,
  SivoSelectItem,
  SivoSelectLabel,
  SivoSelectTrigger
} from "./select/SivoSelect.tsx"
export { SivoFloatingSelectionBar } from "./selection-bar/SivoFloatingSelectionBar.tsx"
export type { SivoFloatingSelectionBarAction } from "./selection-bar/SivoFloatingSelectionBar.tsx"
export { SivoSequence, SivoSequenceArrow } from "./sequence/SivoSequence.tsx"
export { SivoSetting } from "./setting/SivoSetting.tsx"
export {
  SivoSheet,
  SivoSheetClose,
  SivoSheetContent,
  SivoSheetDescription,
  SivoSheetFooter,
  SivoSheetHeader,
  SivoSheetOverlay,
  SivoSheetTitle
} from "./sheet/SivoSheet.tsx"
export { useSivoSidebar } from "./sidebar/SidebarContext.ts"
export type { SivoSidebarState } from "./sidebar/SidebarContext.ts"
export { sidebarMenuVariants } from "./sidebar/sidebarMenuVariants.ts"
export { SivoSidebar } from "./sidebar/SivoSidebar.ts"
export { SivoSlider } from "./slider/SivoSlider.tsx"
export type { SivoSliderProps } from "./slider/SivoSlider.tsx"
export { colorTokensDark, colorTokensLight } from "./styles/colorTokens.ts"
export type { ColorTokens } from "./styles/colorTokens.ts"
export { cleanSvg, formatSvgRenderError, renderSvg } from "./svg-preview/cleanSvg.ts"
export { SivoZoomButtons } from "./svg-preview/SivoZoomButtons.tsx"
export { SivoZoomableSvgPreview } from "./svg-preview/SivoZoomableSvgPreview.tsx"
export type { SivoZoomableSvgPreviewProps } from "./svg-preview/SivoZoomableSvgPreview.tsx"
export { SivoSwitch } from "./switch/SivoSwitch.tsx"
export type { SivoSwitchProps } from "./switch/SivoSwitch.tsx"
export {
  SivoSwitchContainer,
  SivoSwitchDescription,
  SivoSwitchLabel
} from "./switch/SivoSwitchContainer.tsx"
export { SivoEmptyCell, SivoLeadCell, SivoNumberCell } from "./table/cells.tsx"
export {
  SivoTableBody,
  SivoTableCell,
  SivoTableHead,
  SivoTableHeader,
  SivoTableRow
} from "./table/SivoTable.tsx"
export { SivoTabs, SivoTabsContent, SivoTabsList, SivoTabsTrigger } from "./tabs/SivoTabs.tsx"
export { SivoTaskLoader } from "./task-loader/SivoTaskLoader.tsx"
export type { TaskLoaderVariant } from "./task-loader/taskLoaderAnimations.ts"
export { getItemText } from "./text/getItemText.ts"
export { SivoForeignWords } from "./text/SivoForeignWords.tsx"
export { SivoTextTruncator } from "./text/SivoTextTruncator.tsx"
export { SivoTypewriterText } from "./text/SivoTypewriterText.tsx"
export type { SivoTypewriterTextProps } from "./text/SivoTypewriterText.tsx"
export {
  SivoTypography,
  SivoTypographyDiv,
  SivoTypographyH1,
  SivoTypographyH2,
  SivoTypographyH3,
  SivoTypographyH4,
  SivoTypographyP,
  SivoTypographySpan
} from "./text/SivoTypography.tsx"
export type { SivoTextProps, SivoTypographyProps } from "./text/SivoTypography.tsx"
export { typographyVariants } from "./text/typographyVariants.ts"
export { SivoTextsContext } from "./texts/useUiTranslations.ts"
export { SivoInternalToaster } from "./toast/SivoInternalToaster.tsx"
export type { SivoToastContent } from "./toast/SivoToast.tsx"
export { toast } from "./toast/toast.tsx"
export type { SivoToastOptions } from "./toast/toast.tsx"
export { SivoToggle } from "./toggle/SivoToggle.tsx"
export { SivoToggleGroup, SivoToggleGroupItem } from "./toggle/SivoToggleGroup.tsx"
export { toggleVariants } from "./toggle/toggleVariants.ts"
export {
  SivoTooltip,
  SivoTooltipBadge,
  SivoTooltipContent,
  SivoTooltipProvider,
  SivoTooltipTrigger
} from "./tooltip/SivoTooltip.tsx"
export { TryPromptBanner } from "./try-prompt/TryPromptBanner.tsx"
export { Accordion } from "./accordion/Accordion.tsx"
export { formatUnit, formatDuration } from "./duration/formatDuration.ts"
export { fuzzySearch, fuzzyMatch } from "./search/fuzzySearch.ts"
export { useReferenceWidth } from "./useReferenceWidth.ts"
