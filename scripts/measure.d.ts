/**
 * One measured thing. A `*.bench.ts` file exports a list of them as its default; its name is the
 * area: `npm run bench -- markdown` runs every `markdown.bench.ts`.
 */
export interface Bench {
    readonly name: string;
    /** What one run gives: milliseconds, bytes or whatever `unit` says. */
    readonly measure: () => number | Promise<number>;
    readonly unit?: string;
    /** The highest median allowed, as a number or as a multiple of something measured beside it. */
    readonly limit: number | {
        readonly times: number;
        readonly of: () => number | Promise<number>;
    };
    /** Runs whose results count, after two warm-ups; a single run has none. */
    readonly runs?: number;
}
/** The milliseconds that `work` takes. */
export declare function timed(work: () => unknown): Promise<number>;
/** The milliseconds that the processor is at `work`, however many others it has to do. */
export declare function busyMs(work: () => unknown): number;
