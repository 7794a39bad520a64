import { createElement, Fragment, type ReactNode } from 'react';
import { AssetIcon } from '../../ui/icons/asset_icon';
import { ForeignImage } from '../images/foreign_image';
import { isWebAddress } from '../images/foreign_image_provider';
import styles from './html_content_widget.module.css';

/** Those of texts, lists and tables. Of others only the content gets into the page. */
const tags = new Set(
  `p div section figure figcaption address pre b strong i em u s strike del ins sub sup small big mark
  code kbd samp var cite q abbr dfn ruby rt rp ul ol li dl dt dd table caption thead tbody tfoot tr th
  td`.split(/\s+/),
);

/** Those of a page's parts, of which an article has no more than the lines. */
const pageTags = new Set(['article', 'aside', 'center', 'footer', 'header', 'main', 'nav']);

/** Those that go with all that is in them. */
const unwantedTags = `script, noscript, style, iframe, frameset, noframes, svg, video, audio, object,
  applet, noembed, input, textarea, select, datalist, button, output, meter, progress`;

/** Tells where one of an article's pictures belongs, by its position. */
const placeholder = /\{img:(\d+)\}/;

const quoteMark = { asset: 'assets/images/quote.png', package: 'detail_pages' };

/**
 * Builds an article from its HTML, which anybody may have written: none of it gets into the page.
 * Gives nothing for a picture that is missing.
 */
export function buildHtml(content: string, buildPicture: (position: number) => ReactNode) {
  const buildAll = (parent: Node) =>
    Array.from(parent.childNodes, (node, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: nothing in an article moves
      <Fragment key={place}>{build(node)}</Fragment>
    ));

  function build(node: Node): ReactNode {
    if (node instanceof Text) return isInTable(node) ? undefined : node.data;
    if (node instanceof Comment) {
      const [, position] = placeholder.exec(node.data) ?? [];
      return position && buildPicture(Number(position));
    }
    // Formulas have tags of their own by the same names.
    return node instanceof HTMLElement ? buildElement(node) : buildAll(node);
  }

  function buildElement(element: HTMLElement) {
    const { localName: tag, textContent: text } = element;
    switch (tag) {
      case 'h1':
      case 'h2':
      case 'h3':
      case 'h4':
      case 'h5':
      case 'h6':
        return createElement(tag, { className: styles[tag] }, text);
      case 'blockquote':
        return (
          <blockquote className={styles.quote}>
            <span className={styles.mark}>
              <AssetIcon item={quoteMark} width={20} height={20} />
            </span>
            {text}
          </blockquote>
        );
      case 'br':
        return <br />;
      case 'hr':
        return <hr />;
      case 'img':
        return <ForeignImage url={element.getAttribute('src')} className={styles.image} />;
      case 'p': {
        const first = [...element.childNodes].find((child) => !isBlank(child));
        const isEmpty = !first || (first instanceof Comment && !build(first));
        return isEmpty ? undefined : <p>{buildAll(element)}</p>;
      }
      default:
        if (pageTags.has(tag)) return <div>{buildAll(element)}</div>;
        return tags.has(tag) ? createElement(tag, null, buildAll(element)) : buildAll(element);
    }
  }

  return buildAll(parse(content));
}

/** Nothing in a template runs or loads. */
function parse(content: string) {
  const template = document.createElement('template');
  // Before it is parsed, as what is left can become a tag.
  template.innerHTML = ['<br>', '\u200b', '<p></p>'].reduce(
    (html, removed) => html.replaceAll(removed, ''),
    content,
  );
  for (const element of template.content.querySelectorAll(unwantedTags)) element.remove();
  for (const image of template.content.querySelectorAll('img')) {
    if (!isWebAddress(image.getAttribute('src'))) image.remove();
  }
  // A form gives what is in it by name, also in place of its own `childNodes`.
  for (const named of template.content.querySelectorAll('img, fieldset')) {
    named.removeAttribute('name');
    named.removeAttribute('id');
  }
  return template.content;
}

const isBlank = (node: Node) => node instanceof Text && /^[ \t\n\r\f]*$/.test(node.data);

/** Between the parts of a table there are only line breaks, which have no place there. */
const isInTable = (text: Text) =>
  isBlank(text) && text.parentElement?.matches('table, colgroup, thead, tbody, tfoot, tr');
