/*
 * Gathers the components that a model may name, each behind a check of its props against the spec
 * of the same name. Those that need nothing from the page are wrapped once, when the module loads.
 * The two that contain links are made for each call from the links that the page hands in.
 * Importing this module brings the styles along too.
 */
import type { ComponentType } from "react"
import { componentSpecs } from "#shared/records/generated-ui/componentSpecs.ts"
import { LLMChecklist } from "../inputs/LLMChecklist.tsx"
import { LLMImage } from "../pictures/LLMImage.tsx"
import { LLMStock } from "../stock/LLMStock.tsx"
import { createLLMMarkdown } from "../text/createLLMMarkdown.tsx"
import { LLMWeather } from "../weather/LLMWeather.tsx"
import { LLMChart, LLMPieChart } from "./charts.tsx"
import { createLLMButtonLink, type HostLink } from "./createLLMButtonLink.tsx"
import { LLMAlert } from "./LLMAlert.tsx"
import { LLMAvatar } from "./LLMAvatar.tsx"
import { LLMBadge } from "./LLMBadge.tsx"
import { LLMCard } from "./LLMCard.tsx"
import { LLMColumn } from "./LLMColumn.tsx"
import { LLMRow } from "./LLMRow.tsx"
import { LLMStatisticCard } from "./LLMStatisticCard.tsx"
import { LLMSwatch } from "./LLMSwatch.tsx"
import { LLMTooltip } from "./LLMTooltip.tsx"
import { LLMTypography } from "./LLMTypography.tsx"
import { withCheckedProps } from "./withCheckedProps.tsx"
import "../generated-interface.css"

/**
 * ButtonLink is drawn for a link that stands as a button, Link goes to Markdown. One component may
 * serve as both.
 */
export interface HostLinks {
  readonly ButtonLink: HostLink
  readonly Link: HostLink
}

/**
 * A name in `componentSpecs` without a component fails the type check of the returned table. The
 * props are `any` because `withCheckedProps` checks them while drawing.
 */
export type LlmComponents = Readonly<Record<keyof typeof componentSpecs, ComponentType<any>>>

const sharedComponents = {
  Alert: withCheckedProps(componentSpecs.Alert, LLMAlert),
  Avatar: withCheckedProps(componentSpecs.Avatar, LLMAvatar),
  Badge: withCheckedProps(componentSpecs.Badge, LLMBadge),
  Card: withCheckedProps(componentSpecs.Card, LLMCard),
  Chart: withCheckedProps(componentSpecs.Chart, LLMChart),
  Checklist: withCheckedProps(componentSpecs.Checklist, LLMChecklist),
  Column: withCheckedProps(componentSpecs.Column, LLMColumn),
  Image: withCheckedProps(componentSpecs.Image, LLMImage),
  PieChart: withCheckedProps(componentSpecs.PieChart, LLMPieChart),
  Row: withCheckedProps(componentSpecs.Row, LLMRow),
  StatisticCard: withCheckedProps(componentSpecs.StatisticCard, LLMStatisticCard),
  Stock: withCheckedProps(componentSpecs.Stock, LLMStock),
  Swatch: withCheckedProps(componentSpecs.Swatch, LLMSwatch),
  Tooltip: withCheckedProps(componentSpecs.Tooltip, LLMTooltip),
  Typography: withCheckedProps(componentSpecs.Typography, LLMTypography),
  Weather: withCheckedProps(componentSpecs.Weather, LLMWeather)
}

/** Everything that a model may build an interface from, by the names that it writes. */
export function createLlmComponents({ ButtonLink, Link }: HostLinks): LlmComponents {
  // ButtonLink and Markdown are new component types after each call, and React mounts a new type
  // afresh. Call this outside of rendering, or what is below them loses its state.
  return {
    ...sharedComponents,
    ButtonLink: withCheckedProps(componentSpecs.ButtonLink, createLLMButtonLink(ButtonLink)),
    Markdown: withCheckedProps(componentSpecs.Markdown, createLLMMarkdown(Link))
  }
}
