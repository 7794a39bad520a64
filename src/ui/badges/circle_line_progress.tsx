/** A white ring that closes clockwise from its top. The progress is in percent. */
export function CircleLineProgress({ progress }: { progress: number }) {
  return (
    <svg
      width={24}
      height={24}
      fill="none"
      stroke="#fff"
      strokeWidth={2}
      strokeLinecap="round"
      aria-hidden
    >
      <circle
        cx={12}
        cy={12}
        r={11}
        pathLength={100}
        strokeDasharray={`${progress} 100`}
        transform="rotate(-90 12 12)"
      />
    </svg>
  );
}
