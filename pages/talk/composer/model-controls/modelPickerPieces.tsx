/*
 * Draws icons, names, headings, check marks and separators from props alone, without state. Glyphs
 * are looked up by a string key in two tables, and each lookup has a fallback, so an unlisted key
 * still draws something. The glyphs are hidden from screen readers because the text beside them
 * carries the meaning, while the check mark has a label of its own.
 */
import type { ComponentProps, ReactNode } from "react"
import {
  cn,
  IconBolt,
  IconCheck,
  IconCode,
  IconCompass,
  type IconComponent,
  IconImage,
  IconLightbulb,
  IconShield,
  IconShieldCheck,
  IconSparkle,
  Image,
  SivoDropdownMenuLabel,
  SivoDropdownMenuSeparator,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

// What the menus are made of in which a model is chosen, in chats and in coding sessions.

export interface ModelIconImageProps {
  /**
   * The address itself, or an object that holds it; ModelIconImage takes it out of either.
   */
  readonly src: string | { readonly src: string }
  /** In pixels. */
  readonly size: number
}

export function ModelIconImage({ src, size }: ModelIconImageProps) {
  const address = typeof src === "string" ? src : src.src
  // The empty alt marks the picture as decoration, so screen readers pass over it.
  return <Image src={address} alt="" width={size} height={size} className="shrink-0" />
}

const modelGlyphs: Readonly<Record<string, IconComponent>> = {
  code: IconCode,
  fast: IconBolt,
  image: IconImage,
  reasoning: IconLightbulb
}

export function ModelPickerIcon({
  name,
  size = 16
}: {
  readonly name: string
  readonly size?: number
}) {
  // A name that is not in the table, such as "vision", gets the sparkle.
  const Glyph = modelGlyphs[name] ?? IconSparkle
  return <Glyph aria-hidden size={size} className="shrink-0" />
}

export function ModelPickerSelectedCheck({ label }: { readonly label?: string }) {
  const t = useTranslations("Chat.chat_input.model_selector")
  // The role makes the icon count as an image, so that its label is read out. The translated word
  // steps in only when no label is given.
  return <IconCheck size={16} role="img" aria-label={label ?? t("selected")} className="shrink-0" />
}

export function ModelPickerSeparator(props: ComponentProps<typeof SivoDropdownMenuSeparator>) {
  // className comes after the spread, so the caller's classes are joined with the margin instead
  // of replacing it.
  return <SivoDropdownMenuSeparator {...props} className={cn("my-1", props.className)} />
}

export interface ModelPickerHeadingProps {
  readonly action?: ReactNode
  readonly children: ReactNode
}

export function ModelPickerHeading({ action, children }: ModelPickerHeadingProps) {
  return (
    <div className="flex items-center justify-between gap-2 pe-1">
      <SivoDropdownMenuLabel>{children}</SivoDropdownMenuLabel>
      {action}
    </div>
  )
}

export interface ModelPickerModelNameProps {
  readonly icon: string
  readonly badge?: ReactNode
  readonly isMuted?: boolean
  readonly children: ReactNode
}

export function ModelPickerModelName({
  icon,
  badge,
  isMuted = false,
  children
}: ModelPickerModelNameProps) {
  // min-w-0 lets the row shrink below the width of its text, without which the name would not be
  // cut off. The badge stands outside the truncated span, so the ellipsis doesn't swallow it.
  return (
    <span className={cn("flex min-w-0 items-center gap-1.5", isMuted && "text-subtle")}>
      <ModelPickerIcon name={icon} />
      <span className="truncate">{children}</span>
      {badge}
    </span>
  )
}

/** What a control of the bar says beside its name. */
export function ChatInputControlText({ children }: { readonly children: ReactNode }) {
  return (
    <SivoTypographySpan size="sm" variant="subtle" truncate>
      {children}
    </SivoTypographySpan>
  )
}

const policyIcons: Readonly<Record<string, IconComponent>> = {
  ask: IconShield,
  auto: IconShieldCheck,
  full: IconBolt
}

/** What an approval policy lets pass. */
export function ApprovalPolicyIcon({ policyId }: { readonly policyId: string }) {
  // A policy that is not in the table gets the compass.
  const Icon = policyIcons[policyId] ?? IconCompass
  return <Icon aria-hidden size={16} className="shrink-0" />
}
