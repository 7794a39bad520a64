const size = 20;
const middle = (size - 5) / 2;
const pieRadius = middle + 1;

/** A pie for what is done, and a ring for the rest, clockwise from the top. */
export function CircleProgress({ progress }: { progress: number }) {
  const turn = `rotate(-90 ${middle} ${middle})`;
  const place = { cx: middle, cy: middle, pathLength: 100, transform: turn };
  return (
    <svg
      width={size}
      height={size}
      overflow="visible"
      fill="none"
      stroke="white"
      strokeOpacity={0.9}
      role="progressbar"
      aria-label="上传进度"
      aria-valuenow={progress}
    >
      {progress < 100 && (
        <circle
          {...place}
          r={middle}
          strokeWidth={2}
          strokeDasharray={`0 ${progress} ${100 - progress}`}
        />
      )}
      {progress > 0 && (
        <circle
          {...place}
          r={pieRadius / 2}
          strokeWidth={pieRadius}
          strokeDasharray={`${progress} 100`}
        />
      )}
    </svg>
  );
}
