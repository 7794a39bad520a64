/** How a host wants the panels to look. */
export type VideoStyle = Record<string, unknown>;
