/// <reference types="@vitest/browser-playwright" />

import { useState } from 'react';
import { expect, test } from 'vitest';
import { cdp, page as screen } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { LimitedTextField } from './limited_text_field';

const field = screen.getByRole('textbox', { name: '宝贝名字' });
const error = screen.getByRole('alert');

function Form() {
  const [name, setName] = useState('小豆');
  return (
    <LimitedTextField
      value={name}
      onChange={setName}
      maxLength={4}
      hint="宝贝名字"
      error={name.length > 3 ? '名字过长' : undefined}
    />
  );
}

test('a text is cut and judged once the input method has made it', async () => {
  await render(<Form />);
  await field.click();
  for (const text of ['d', 'doudou']) {
    const selection = { selectionStart: text.length, selectionEnd: text.length };
    await cdp().send('Input.imeSetComposition', { text, ...selection });
  }
  await expect.element(field).toHaveValue('小豆doudou');
  expect(error.query()).toBeNull();
  await cdp().send('Input.insertText', { text: '豆豆包' });
  await expect.element(field).toHaveValue('小豆豆豆');
  await expect.element(error).toHaveTextContent('名字过长');
  await field.fill('小豆包');
  expect(error.query()).toBeNull();
});
