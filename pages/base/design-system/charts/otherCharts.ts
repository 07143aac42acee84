// Charts that come together, with the first document that has one of them.
export { SivoCombinedChart } from "./cartesian/SivoCombinedChart.tsx"
export { SivoScatterChart } from "./cartesian/SivoScatterChart.tsx"
export { SivoStockChart } from "./prices/SivoStockChart.tsx"
export { SivoRadarChart } from "./radar/SivoRadarChart.tsx"
export { SivoWaterfallChart } from "./steps/SivoWaterfallChart.tsx"
