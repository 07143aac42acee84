// One statement for each file, in the order of the paths: so additions seldom meet.
export { SivoBadge, SivoBadgeDot, SivoBadgeIcon, SivoBadgeSpinner } from "./badge/SivoBadge.tsx"
export type { SivoBadgeProps } from "./badge/SivoBadge.tsx"
export { badgeVariants } from "./badge/badgeVariants.ts"
export { SivoButton } from "./button/SivoButton.tsx"
export type { SivoButtonProps } from "./button/SivoButton.tsx"
export { SivoButtonGroup, SivoButtonGroupEmptyProvider } from "./button/SivoButtonGroup.tsx"
export { SivoButtonLeadIcon, SivoButtonTailIcon } from "./button/SivoButtonIcons.tsx"
export { SivoButtonTooltip } from "./button/SivoButtonTooltip.tsx"
export { buttonVariants } from "./button/buttonVariants.ts"
export { cn } from "./kit/cn.ts"
export type { IconComponent } from "./kit/IconComponent.ts"
export { exposeDesignSystemInspectorAttrs, getDesignSystemInspectorAttrs } from "./kit/inspector.ts"
export type { ResponsiveValue } from "./kit/responsive.ts"
export { tv } from "./kit/tv.ts"
export type { VariantProps } from "./kit/tv.ts"
export { useSivoStableCallback } from "./kit/useSivoStableCallback.ts"
export { useSivoStructuralSharing } from "./kit/useSivoStructuralSharing.ts"
export { SivoFlex } from "./layout/SivoFlex.tsx"
export type { SivoFlexProps } from "./layout/SivoFlex.tsx"
export { SivoGrid } from "./layout/SivoGrid.tsx"
export type { SivoGridProps } from "./layout/SivoGrid.tsx"
export { SivoLoader } from "./loading/SivoLoader.tsx"
export type { SivoLoaderProps } from "./loading/SivoLoader.tsx"
export { SivoSkeleton } from "./loading/SivoSkeleton.tsx"
export { SivoProvider } from "./provider/SivoProvider.tsx"
export { useSivoTheme } from "./provider/theme.ts"
export type { SivoThemeSource, SivoThemeStore } from "./provider/theme.ts"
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
export { SivoInternalToaster } from "./toast/SivoInternalToaster.tsx"
export type { SivoToastContent } from "./toast/SivoToast.tsx"
export { toast } from "./toast/toast.tsx"
export type { SivoToastOptions } from "./toast/toast.tsx"
export {
  SivoTooltip,
  SivoTooltipBadge,
  SivoTooltipContent,
  SivoTooltipProvider,
  SivoTooltipTrigger
} from "./tooltip/SivoTooltip.tsx"
