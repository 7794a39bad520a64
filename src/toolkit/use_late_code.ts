import { useEffect, useState } from 'react';
import { loadCode } from './load_code';

/** For a view that can do without some code at first: gives it once it has loaded. */
export function useLateCode<Code extends object>(load: () => Promise<Code>) {
  const [code, setCode] = useState<Code>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: it loads once
  useEffect(() => void loadCode(load).then(setCode, reportError), []);
  return code;
}
