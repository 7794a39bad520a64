import type { ReactNode } from 'react';
import { appRouter } from '../../shell/router/router';
import styles from './policy_link.module.css';

interface PolicyLinkProps {
  policy: 'licenseAgreement' | 'privacyAgreement';
  /** What stands in the text around it. */
  children: ReactNode;
}

/** Opens a policy above the page. Unlike a button, it breaks with the lines of its text. */
export function PolicyLink({ policy, children }: PolicyLinkProps) {
  const path = `/flarn/${policy}ContentPage`;
  return (
    <a
      className={styles.link}
      href={path}
      draggable={false}
      onClick={(event) => {
        event.preventDefault();
        appRouter.push(path);
      }}
    >
      {children}
    </a>
  );
}
