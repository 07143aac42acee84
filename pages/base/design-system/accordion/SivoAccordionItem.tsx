import { Accordion } from "radix-ui"

/** One item of an accordion; its header and content come from the primitive as well. */
export const SivoAccordionItem = Accordion.Item
