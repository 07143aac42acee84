import { Accordion } from "radix-ui"
import type { ComponentProps } from "react"

/** One item of an accordion; its header and content come from the primitive as well. */
export function SivoAccordionItem(props: ComponentProps<typeof Accordion.Item>) {
  return <Accordion.Item {...props} />
}
